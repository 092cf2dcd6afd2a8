import type { LockUserRow } from '@orsel/cloud/api/responses/locks';
import { locks } from '@orsel/foundation/constants/locks';
import type { StoredCard } from '@orsel/foundation/database/CardDeviceInfoHelper';
import { mqttP2PTopic } from '@orsel/foundation/session/mqttAddress';
import { DEVICE_ACCESSORY_TYPE } from '@orsel/sanitizer/logic/DEVICE_ACCESSORY_TYPE';
import type { SanitizerVersions } from '@orsel/sanitizer/logic/records/SanitizerVersions';
import { observable, observableRef } from 'mobx';
import type { DeviceRow, DeviceState } from './DeviceRow';
import { CardWithFeatures } from './features/CardWithFeatures';
import { isLowBattery } from './lowBattery';
import type { FeaturesProfile } from './profiles/FeaturesProfile';
import type { Container, HomeCard, UIProfile } from './profiles/UIProfile';
import { profileVersionUtils } from './profileVersionUtils';
import { readDeviceRow } from './readDeviceRow';
import { getPurificationName, selectSanitizerContainers } from './sanitizerContainers';

const { LOCK_ARCHITECTURE_TYPE, LOCK_INFO_SHOW_TYPE_NORMAL, USE_LOCAL_KEY_TYPE } = locks;
const { DI_ZUO, L5_DI_ZUO, XIAN_KONG, R_M3_Ultra, NEW_XIAN_KONG } = DEVICE_ACCESSORY_TYPE;

/** The UI profile for each accessory: a table base (DI_ZUO) or a wired controller in a car (XIAN_KONG). */
const profileNameByAccessory: Readonly<
  Record<number, keyof UIProfile & `${string}SceneUIProfile`>
> = {
  [DI_ZUO]: 'TableSceneUIProfile',
  [L5_DI_ZUO]: 'TableSceneUIProfile',
  [XIAN_KONG]: 'CarSceneUIProfile',
  [R_M3_Ultra]: 'UltraTableSceneUIProfile',
  [NEW_XIAN_KONG]: 'NewCarSceneUIProfile',
};

/**
 * A lock or sanitizer of the account. All screens of a device share this object and update it.
 * `featureFields` defines the properties for the device's features, such as `supportShareUser`.
 */
export class CardDeviceInfoModel extends CardWithFeatures {
  /** The cloud has two IDs for each device. Requests expect either of them, or both. */
  readonly devId: string;
  readonly deviceId: string;
  /** Localized name of the category. */
  readonly categoryLvL1Name: string;
  /** "Smartlock", "SmartDoor" or "Sanitizer". */
  readonly categoryLvL2Name: string;
  /** Serial number. */
  readonly sn: string;
  /** Same as `sn`. */
  readonly lockSn: string;
  readonly deviceModel: string;
  readonly architectureType: string;
  readonly D1Lock: boolean;
  /** True if the signed-in user administers the device. */
  readonly master: boolean;
  /** One of `CONSTANT.USE_LOCAL_KEY_TYPE`: where the phone's key for the device is stored. */
  readonly connectType: number;
  /** Same as `connectType`. */
  useKeyType: number;

  // Profiles. `featuresProfile` and `uiProfile` are set before the card is shown.
  readonly featuresProfileUrl: string;
  readonly uiProfileUrl: string;
  readonly deviceProfileUrl: string;
  /** Version of the profiles. */
  readonly profileUTime: number | undefined;
  featuresProfile: FeaturesProfile | null = null;
  uiProfile: UIProfile | null = null;

  // Last state known to the cloud
  readonly status: number;
  /** 0 = offline, 1 = online, 2 = asleep. */
  readonly online: number;
  readonly batteryValue: number;
  /** One of `CONSTANT.LOCK_INFO_SHOW_TYPE_…`: whether this phone may use the lock, and if not, why. */
  readonly showType: number;
  /** 0 = the door isn't closed, 1 = closed and locked, 2 = closed, but unlocked. */
  readonly door: number;
  /** Firmware version that is ready to install. Empty if there is none. */
  readonly newVersion: string;
  readonly macAddr: string;
  readonly barCode: string;
  /** When a sanitizer was first used. */
  readonly activeTime: number | '';
  readonly firstBindTime: number | '';
  /** The whole state. Updates replace this object. The properties above keep their first values. */
  @observableRef accessor extData: DeviceState;

  // Updated by the screens
  @observable accessor name: string;
  /** Firmware version. */
  @observable accessor currentVersion: string;
  /** The user's role on the lock: 1 = administrator. Undefined until the lock's users have been loaded. */
  @observable accessor appUserRole: number | undefined;
  /** The signed-in user's row in the lock's user list. */
  @observableRef accessor lockUserInfo: LockUserRow | undefined;
  /** True if the user's unlock period forbids unlocking now. */
  @observable accessor unlockLimited: boolean | undefined;

  // Reported by a sanitizer while its screen is open
  /** Firmware version as text. `deviceIntVersion` is the same version as a number. */
  @observable accessor deviceVersions: string | null | undefined;
  @observable accessor deviceIntVersion: number | undefined;
  /** Installed firmware versions of the sanitizer and its accessory. */
  @observableRef accessor updateInfo: SanitizerVersions | undefined;
  /** True if the firmware has a settings menu, e.g. for the language. */
  @observable accessor supportGlobalization: boolean | undefined;
  @observable accessor supportWireControlMode: boolean | undefined;
  /** A `NET_WORK_STATE` of the sanitizer's protocol. */
  @observable accessor networkState: number | undefined;
  /** A `DEVICE_ACCESSORY_TYPE`. */
  @observable accessor currentAccessory: number | undefined;

  constructor(row: DeviceRow) {
    super();
    const state = row.extData ?? {};
    this.devId = row.devId || '';
    this.deviceId = row.deviceId || '';
    this.categoryLvL1Name = row.categoryLvL1Name || '';
    this.categoryLvL2Name = row.categoryLvL2Name || '';
    this.sn = row.sn || '';
    this.lockSn = this.sn;
    this.deviceModel = row.deviceModel || '';
    this.architectureType = row.architectureType || '';
    this.D1Lock = this.architectureType === LOCK_ARCHITECTURE_TYPE.D1;
    this.master = !!row.master;
    this.connectType = row.connectType ?? USE_LOCAL_KEY_TYPE.DEFAULT;
    this.useKeyType = this.connectType;
    this.featuresProfileUrl = row.featuresProfileUrl || '';
    this.uiProfileUrl = row.uiProfileUrl || '';
    this.deviceProfileUrl = row.deviceProfileUrl || '';
    this.profileUTime = row.profileUTime;

    this.name = row.nickname || '';
    this.extData = state;
    this.status = state.status || 0;
    this.online = Number(state.online) || 0;
    this.batteryValue = state.batteryValue || 0;
    this.showType = state.showType || LOCK_INFO_SHOW_TYPE_NORMAL;
    this.door = state.door || 0;
    this.currentVersion = state.firmwareVersion || '';
    this.newVersion = state.fwReadyVersion || '';
    this.macAddr = state.macAddr || '';
    this.barCode = state.barCode || '';
    this.activeTime = state.activeTime || '';
    this.firstBindTime = state.firstBindTime || '';
  }

  static fromStored({ name, extDataString, ...row }: StoredCard): CardDeviceInfoModel {
    const extData: unknown = JSON.parse(extDataString ?? 'null');
    return new CardDeviceInfoModel(readDeviceRow({ ...row, nickname: name, extData }));
  }

  get extDataString(): string {
    return JSON.stringify(this.extData);
  }

  isLowBattery(): boolean {
    return isLowBattery(this.extData, this.supportBackupBattery);
  }

  /** True if `version` is `minimum` or higher. */
  compareVersion(minimum: string, version: string): boolean {
    return profileVersionUtils.compareVersion(minimum, version);
  }

  // Sanitizers. Each accessory can have its own UI profile.

  getDeviceUIProfile(accessory?: number | null): UIProfile {
    const uiProfile = this.uiProfile ?? {};
    return (
      uiProfile[profileNameByAccessory[accessory ?? 0] ?? 'StandAloneSceneUIProfile'] ?? uiProfile
    );
  }

  getHomeCardProfile(accessory?: number | null): HomeCard {
    return this.getDeviceUIProfile(accessory).DeviceHomeCard ?? {};
  }

  getDeviceDetailProfile(accessory?: number | null): readonly Container[] {
    return this.getDeviceUIProfile(accessory).DeviceDetail ?? [];
  }

  /** Returns the containers that this firmware version supports, or all if it is unknown. */
  disposeSanitizerContainers(
    containers: readonly Container[],
    version: string | null | undefined,
    hazeRemoval: number,
  ): Container[] {
    return selectSanitizerContainers(containers, version, hazeRemoval === 1);
  }

  /** Returns the name of the purification mode (in Chinese "fang yi jing hua"). */
  getFYJHDisplayName(containers: readonly Container[]): string {
    return getPurificationName(containers);
  }

  /** True if an accessory of this model is attached. */
  accessoryIsOnline(accessoryModel: string): boolean {
    const { attach } = this.extData;
    return !!attach?.deviceId && attach.deviceModel === accessoryModel;
  }

  /** Topic for messages to the attached accessory. Empty if there is none. */
  getAttachMqttP2PTopic(groupId: string): string {
    const { deviceMqttTopic, deviceId } = this.extData.attach ?? {};
    return deviceMqttTopic && deviceId ? mqttP2PTopic(deviceMqttTopic, groupId, deviceId) : '';
  }
}
