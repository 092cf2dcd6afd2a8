import type { CardDeviceInfoModel } from '@orsel/devices/CardDeviceInfoModel';
import { observable, runInAction } from 'mobx';
import type { BleConstant as ble } from '../../logic/BleConstant';
import type { SanitizerVersions } from '../../logic/records/SanitizerVersions';
import type { SystemInfo } from '../../logic/records/SystemInfo';
import { sanitizers } from '../../logic/SanitizerLocalController';
import { sanitizerManagement } from '../../logic/SanitizerManagement';
import type { SanitizerAnswerData } from '../../logic/SanitizerMessage';

const CLOCK_NOT_SET = 0;

/**
 * Automatic tasks after connecting to a sanitizer: reads the firmware versions, checks for updates, sets the
 * clock, and uploads the usage counters once a day. Each answer triggers the next request.
 */
export class SanitizerMaintenance {
  @observable private accessor isUpdateAvailable = false;
  private isClockSet = true;
  /**
   * False if the clock was set through the cloud. The next Bluetooth connection then sets it again, because a
   * remote phone may be in another time zone.
   */
  private wasClockSetOverBle = false;
  /** The `MANAGEMENT_MODE` in which the versions were read. Another mode may offer other updates. */
  private versionsReadInMode: number | undefined;
  private uncheckedVersions: SanitizerVersions | undefined;

  constructor(private readonly card: CardDeviceInfoModel) {}

  /** False without a connection, because the sanitizer can't be updated then. */
  get hasNewVersion(): boolean {
    return this.isUpdateAvailable && !!this.card.deviceVersions;
  }

  onStatus({ timingState }: SystemInfo): void {
    this.isClockSet = timingState !== CLOCK_NOT_SET;
    if (!this.card.deviceVersions || this.versionsReadInMode !== sanitizers().getManagementMode()) {
      sanitizers().getDeviceVersion();
    } else {
      this.syncClock();
      this.checkForUpdate();
    }
  }

  onVersions(answer: SanitizerAnswerData<typeof ble.CMD_GET_SYSTEM_VERSION_ACK>): void {
    const { card } = this;
    if (answer.retCode !== 0) {
      return;
    }
    const { upDataInfo } = answer;
    const { deviceVersion, intVersion } = upDataInfo.sanitizerVersion;
    card.deviceVersions = deviceVersion;
    card.deviceIntVersion = intVersion;
    card.updateInfo = upDataInfo;
    card.supportGlobalization = card.isSupportGlobalization(deviceVersion);
    card.supportWireControlMode = card.isSupportWireControlMode(deviceVersion);
    this.versionsReadInMode = sanitizers().getManagementMode();
    this.syncClock();
    this.uncheckedVersions = upDataInfo;
    this.checkForUpdate();
  }

  private async checkForUpdate() {
    const { card, uncheckedVersions: versions } = this;
    if (!versions) {
      return;
    }
    this.uncheckedVersions = undefined;
    const { data } = await sanitizers().checkSanitizeHasNewVersionV3(card, versions);
    runInAction(() => {
      if (data === undefined) {
        this.uncheckedVersions ??= versions;
      } else {
        this.isUpdateAvailable = data;
      }
    });
  }

  onClockSet(): void {
    sanitizers().getDeviceSystemRecord(this.card);
  }

  onUsageCounters(counters: SanitizerAnswerData<typeof ble.CMD_GET_SYSTEM_RECORD_ACK>): void {
    const { sn, deviceModel, deviceIntVersion } = this.card;
    if (counters.ionicTime !== undefined && deviceIntVersion !== undefined) {
      const { ionicTime, systemTime, degassingTime, rechargeTime } = counters;
      sanitizers().uploadDeviceSystemRecord(
        sn,
        deviceModel,
        deviceIntVersion,
        ionicTime,
        systemTime,
        degassingTime,
        rechargeTime,
      );
    }
  }

  private syncClock() {
    const isOverBle = sanitizerManagement.canUseBle;
    if (!this.isClockSet || (isOverBle && !this.wasClockSetOverBle)) {
      this.isClockSet = true;
      this.wasClockSetOverBle = isOverBle;
      sanitizers().setDeviceTime();
    }
  }
}
