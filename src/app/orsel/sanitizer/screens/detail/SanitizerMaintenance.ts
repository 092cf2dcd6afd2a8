import type { CardDeviceInfoModel } from '@orsel/devices/CardDeviceInfoModel';
import { observable, runInAction } from 'mobx';
import type { BleConstant as ble } from '../../logic/BleConstant';
import type { SanitizerVersions } from '../../logic/records/SanitizerVersions';
import type { SystemInfo } from '../../logic/records/SystemInfo';
import { sanitizers } from '../../logic/SanitizerLocalController';
import { sanitizerManagement } from '../../logic/SanitizerManagement';
import type { SanitizerAnswer } from '../../logic/SanitizerMessage';

const CLOCK_NOT_SET = 0;

/**
 * What the app does by itself for a sanitizer that it has reached: reads its versions and looks for newer
 * ones, sets its clock, and tells the cloud once a day how long it has run. Each answer leads to the next
 * question; what was missed comes with the next status. Nobody waits for any of it, and no failure is told.
 */
export class Upkeep {
  /** The cloud has newer firmware for it or its accessory. */
  @observable private accessor isOutdated = false;
  private hasClock = true;
  /** Set beside the sanitizer, where the phone shows its time of day: summer time comes and clocks drift. */
  private isClockRight = false;
  /** The `MANAGEMENT_MODE` in which the versions were read: over each road there may be other news. */
  private readIn: number | undefined;
  /** Of which the cloud has not told yet whether there are newer ones. */
  private unchecked: SanitizerVersions | undefined;

  constructor(private readonly card: CardDeviceInfoModel) {}

  /** Without a connection there is no way to bring it there. */
  get hasNewVersion(): boolean {
    return this.isOutdated && !!this.card.deviceVersions;
  }

  onStatus({ timingState }: SystemInfo): void {
    this.hasClock = timingState !== CLOCK_NOT_SET;
    if (!this.card.deviceVersions || this.readIn !== sanitizers().getManagementMode()) {
      sanitizers().getDeviceVersion();
    } else {
      this.setClock();
      this.findNewer();
    }
  }

  onVersions(answer: SanitizerAnswer<typeof ble.CMD_GET_SYSTEM_VERSION_ACK>): void {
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
    this.readIn = sanitizers().getManagementMode();
    this.setClock();
    this.unchecked = upDataInfo;
    this.findNewer();
  }

  private async findNewer() {
    const { card, unchecked: versions } = this;
    if (!versions) {
      return;
    }
    this.unchecked = undefined;
    const { data } = await sanitizers().checkSanitizeHasNewVersionV3(card, versions);
    runInAction(() => {
      if (data === undefined) {
        this.unchecked ??= versions;
      } else {
        this.isOutdated = data;
      }
    });
  }

  onClock(): void {
    sanitizers().getDeviceSystemRecord(this.card);
  }

  onRunRecord(record: SanitizerAnswer<typeof ble.CMD_GET_SYSTEM_RECORD_ACK>): void {
    const { sn, deviceModel, deviceIntVersion } = this.card;
    if (record.ionicTime !== undefined && deviceIntVersion !== undefined) {
      const { ionicTime, systemTime, degassingTime, rechargeTime } = record;
      sanitizers().uploadDeviceSystemRecord(
        ...([sn, deviceModel, deviceIntVersion] as const),
        ...([ionicTime, systemTime, degassingTime, rechargeTime] as const),
      );
    }
  }

  private setClock() {
    const isNear = sanitizerManagement.overBle;
    if (!this.hasClock || (isNear && !this.isClockRight)) {
      this.hasClock = true;
      this.isClockRight = isNear;
      sanitizers().setDeviceTime();
    }
  }
}
