import { TAP_GUARD_MS } from '@components/useCanTap';
import { D1_API } from '@orsel/cloud/api/D1_API';
import { OrselAPI } from '@orsel/cloud/api/OrselAPI';
import { computeCheckValue } from '@orsel/cloud/keys/checkValue';
import { getKeyIdByConnectType } from '@orsel/cloud/keys/phoneKeyIds';
import { DomainType } from '@orsel/foundation/constants/DomainType';
import { locks } from '@orsel/foundation/constants/locks';
import { notifications } from '@orsel/foundation/constants/notifications';
import { BaseController } from '@orsel/foundation/results/BaseController';
import { Config } from '@orsel/foundation/session/Config';
import { onSignOut } from '@orsel/foundation/session/signOutCallbacks';
import { CommonUtils } from '@orsel/foundation/utils/CommonUtils';
import { PeripheralBleService } from '@orsel/lockchannel/PeripheralBleService';
import { SystemModule } from '@platform/native/SystemModule';
import { dueAnnouncements } from './announcements';
import { appInfo } from './appInfo';
import type { CardDeviceInfoModel } from './CardDeviceInfoModel';
import type { DeviceRow } from './DeviceRow';
import {
  type DeviceList,
  fetchDeviceList,
  fetchDeviceRows,
  loadCachedDeviceList,
  type ShowDevices,
  type StagedDeviceList,
} from './deviceList';
import { parseGeneralQRCode } from './generalQRCode';
import { checkAllowNotification, startNotificationSetting } from './notificationPrompt';
import { loadCatalogue } from './profiles/catalogue';
import type { DeviceProfile } from './profiles/DeviceProfile';
import { loadModelProfiles, preloadModel } from './profiles/modelProfiles';
import { ProfileLoader, type ProfileOwner } from './profiles/ProfileLoader';

const { KEYSTORE } = locks.USE_LOCAL_KEY_TYPE;

/** The account's devices with their profiles, and what else the home screen asks for. */
export class CardController extends BaseController {
  private opened = { url: '', at: 0 };

  constructor() {
    super();
    onSignOut(() => CardController.setInstanceNull());
  }

  /** Gives the `DeviceList` that the phone has kept, if that can be read. */
  getCachedDeviceList() {
    return this.run(DomainType.CARD_GET_HOME_DEVICE_LIST, loadCachedDeviceList);
  }

  /** Gives a `DeviceList`, as the cloud tells it now. */
  getHomeCardDeviceList() {
    return this.run(DomainType.CARD_GET_HOME_DEVICE_LIST, () => fetchDeviceList());
  }

  /** The same for whoever opens the home, while that is being drawn. */
  fetchDeviceListInStages(): StagedDeviceList {
    let showFirst: ShowDevices = () => undefined;
    const first = new Promise<readonly CardDeviceInfoModel[]>((resolve) => {
      showFirst = resolve;
    });
    const whole = this.run(DomainType.CARD_GET_HOME_DEVICE_LIST, () => fetchDeviceList(showFirst));
    return { first, whole };
  }

  _getDeviceList(): Promise<DeviceList> {
    return fetchDeviceList();
  }

  /** The device's row in the cloud's list, or null. */
  async getDeviceInfoByDeviceId(deviceId: string): Promise<DeviceRow | null> {
    const rows = (await fetchDeviceRows()) ?? [];
    return rows.find((row) => CommonUtils.equals(row.deviceId, deviceId)) ?? null;
  }

  /** Gives a `LockHomeDetail`, if the cloud has one. */
  getCardLockDetail({ devId, lockSn, deviceId, connectType }: CardDeviceInfoModel) {
    return this.run(DomainType.CARD_GET_LOCK_DETAIL, async () => {
      const keyId = await getKeyIdByConnectType(connectType);
      return (await OrselAPI.GET_LOCK_HOME_DETAIL({ devId, lockSn, deviceId, keyId })).data;
    });
  }

  parseGeneralQRCode(text: string) {
    return this.run(DomainType.CARD_PARSE_GENERAL_QR_CODE, () => parseGeneralQRCode(text));
  }

  // Their profiles; null stands for one that can't be had

  getDevicesProfileInternal() {
    return loadCatalogue();
  }

  getFeaturesProfileInternal(device: ProfileOwner) {
    return new ProfileLoader().load('featuresProfile', device);
  }

  getUiProfileInternal(device: ProfileOwner) {
    return new ProfileLoader().load('uiProfile', device);
  }

  getDeviceProfileByDeviceInfoImpl(device: ProfileOwner) {
    return new ProfileLoader().load('deviceProfile', device);
  }

  /** The same as the phone has it, of whatever version and without a request. */
  getCachedDeviceProfile(device: ProfileOwner) {
    return new ProfileLoader().loadCached('deviceProfile', device);
  }

  /** Gives the catalogue. */
  getDevicesProfile() {
    return this.run(DomainType.CARD_GET_DEVICES_PROFILE, loadCatalogue);
  }

  getDeviceProfileByDeviceInfo(device: ProfileOwner) {
    return this.run(DomainType.CARD_GET_DEVICE_PROFILE_BY_DEVICE_INFO, () =>
      this.getDeviceProfileByDeviceInfoImpl(device),
    );
  }

  /**
   * Gives both of a model in the catalogue: { featuresProfile, uiProfile }. For a device with this serial that
   * the user has already, the phone has them.
   */
  getFeaturesAndUIProfileByDeviceProfile(model: DeviceProfile, serial?: string) {
    return this.run(DomainType.CARD_GET_DEVICE_UI_PROFILE_AND_FEATURES_PROFILE, () =>
      loadModelProfiles(model, serial),
    );
  }

  /** Gives true, or nothing when only pictures are missing. */
  preLoadProfileAndImage(model: DeviceProfile) {
    return this.run(DomainType.LOCAL_MANAGER_PRE_LOAD_IMAGE, () => preloadModel(model));
  }

  /** Gives the guides of the products, or nothing when there are none. */
  getProductsInfo() {
    return this.run(DomainType.CARD_GET_APP_PRODUCTS_INFO, async () => {
      const { data } = await D1_API.GET_APP_PRODUCTS_INFO();
      return data?.length ? data : undefined;
    });
  }

  // The app and its user

  getAppInfoInternal() {
    return appInfo();
  }

  getAppInfo() {
    return this.run(DomainType.CARD_GET_APP_INFO, appInfo);
  }

  /** Gives 2 when the phone has a key in its own key store beside the user's key, else 1. */
  getKeyCount() {
    return this.run(DomainType.CARD_GET_KEY_COUNT, async () =>
      (await PeripheralBleService.getInstance().getCertId(KEYSTORE, false)) ? 2 : 1,
    );
  }

  /** `type`: a `CARD_ANNOUNCEMENT_TYPE`. Who shows an announcement marks it as shown. */
  getAnnouncementList(type: number = notifications.CARD_ANNOUNCEMENT_TYPE.GENERAL) {
    return this.run(DomainType.CARD_GET_ANNOUNCEMENT_LIST, () => dueAnnouncements(type));
  }

  /** The user gets a code by SMS, which they confirm with the next operation. */
  getDeviceKeyStrongAlertCode() {
    return this.run(DomainType.CARD_GET_DEVICE_KEY_STRONG_ALERT_CODE, async () => {
      const chkval = await computeCheckValue(Config.getInstance().getSessionId());
      return (await OrselAPI.GET_DEVICE_KEY_STRONG_ALERT_CODE({ chkval })).data;
    });
  }

  verifyDeviceKeyStrongAlertCode(code: string) {
    return this.run(DomainType.CARD_VERIFY_DEVICE_KEY_STRONG_ALERT_CODE, async () => {
      const chkval = await computeCheckValue(Config.getInstance().getSessionId(), code);
      return (await OrselAPI.VERIFY_DEVICE_KEY_STRONG_ALERT_CODE({ chkval })).data;
    });
  }

  /** Gives false when the user is to be asked for notifications, and nothing when not yet again. */
  checkAllowNotification() {
    return this.run(DomainType.CARD_GET_CHECK_ALLOW_NOTIFICATION, checkAllowNotification);
  }

  startNotificationSetting() {
    return this.run(DomainType.CARD_OPEN_NOTIFICATION_SETTING_PAGE, startNotificationSetting);
  }

  openBrowser(url: string) {
    return this.run(DomainType.CARD_OPEN_BROWSER, () => {
      const { opened } = this;
      const at = performance.now();
      // The second tap of two comes before the browser is in front, and would open the page there once more.
      if (url !== opened.url || at - opened.at > TAP_GUARD_MS) {
        this.opened = { url, at };
        SystemModule.openBrowser(url);
      }
      return true;
    });
  }
}

export const cards = () => CardController.getInstance();
