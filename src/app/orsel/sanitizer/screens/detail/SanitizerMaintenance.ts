import type { CardDeviceInfoModel } from '@orsel/devices/CardDeviceInfoModel';
import { observable, runInAction } from 'mobx';
import type { BleConstant as ble } from '../../logic/BleConstant';
import type { SanitizerVersions } from '../../logic/records/SanitizerVersions';
import type { SystemInfo } from '../../logic/records/SystemInfo';
import { sanitizers } from '../../logic/SanitizerLocalController';
import { sanitizerManagement } from '../../logic/SanitizerManagement';
import type { SanitizerReplyData } from '../../logic/SanitizerMessage';

const CLOCK_NOT_SET = 0;

/**
 * What the app does by itself for a sanitizer that it has reached: reads its versions and looks for newer
 * ones, sets its clock, and tells the cloud once a day how long it has run. Each answer leads to the next
 * question; what was missed comes with the next status. Nobody waits for any of it, and no failure is told.
 */
export class SanitizerMaintenance {
  /** The cloud has newer firmware for it or its accessory. */
  @observable private accessor isOutdated = false;
  private isClockSet = true;
  /** Set beside the sanitizer, where the phone shows its time of day: summer time comes and clocks drift. */
  private isClockSynced = false;
  /** The `MANAGEMENT_MODE` in which the versions were read: over each road there may be other news. */
  private versionsReadInMode: number | undefined;
  /** Of which the cloud has not told yet whether there are newer ones. */
  private uncheckedVersions: SanitizerVersions | undefined;

  constructor(private readonly card: CardDeviceInfoModel) {}

  /** Without a connection there is no way to bring it there. */
  get hasNewVersion(): boolean {
    return this.isOutdated && !!this.card.deviceVersions;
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

  onVersions(answer: SanitizerReplyData<typeof ble.CMD_GET_SYSTEM_VERSION_ACK>): void {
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
        this.isOutdated = data;
      }
    });
  }

  onClockSet(): void {
    sanitizers().getDeviceSystemRecord(this.card);
  }

  onRunRecord(record: SanitizerReplyData<typeof ble.CMD_GET_SYSTEM_RECORD_ACK>): void {
    const { sn, deviceModel, deviceIntVersion } = this.card;
    if (record.ionicTime !== undefined && deviceIntVersion !== undefined) {
      const { ionicTime, systemTime, degassingTime, rechargeTime } = record;
      sanitizers().uploadDeviceSystemRecord(
        ...([sn, deviceModel, deviceIntVersion] as const),
        ...([ionicTime, systemTime, degassingTime, rechargeTime] as const),
      );
    }
  }

  private syncClock() {
    const isOverBle = sanitizerManagement.canUseBle;
    if (!this.isClockSet || (isOverBle && !this.isClockSynced)) {
      this.isClockSet = true;
      this.isClockSynced = isOverBle;
      sanitizers().setDeviceTime();
    }
  }
}
