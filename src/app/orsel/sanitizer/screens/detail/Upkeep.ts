import type { CardDeviceInfoModel } from '@orsel/devices/CardDeviceInfoModel';
import { observable, runInAction } from 'mobx';
import type { BleConstant as ble } from '../../logic/BleConstant';
import type { SystemInfo } from '../../logic/records/SystemInfo';
import { SanitizerLocalController } from '../../logic/SanitizerLocalController';
import type { SanitizerAnswer } from '../../logic/SanitizerMessage';

const CLOCK_NOT_SET = 0;

const sanitizers = () => SanitizerLocalController.getInstance();

/**
 * What the app does by itself for a sanitizer that it has reached: reads its versions and looks for newer
 * ones, sets its clock, and tells the cloud once a day how long it has run. Each answer leads to the next
 * question; what was missed comes with the next status. Nobody waits for any of it, and no failure is told.
 */
export class Upkeep {
  /** For the sanitizer or its accessory. */
  @observable accessor hasNewVersion = false;
  private hasClock = true;
  /** The `MANAGEMENT_MODE` in which the versions were read: over each road there may be other news. */
  private readIn: number | undefined;

  constructor(private readonly card: CardDeviceInfoModel) {}

  onStatus({ timingState }: SystemInfo): void {
    this.hasClock = timingState !== CLOCK_NOT_SET;
    if (!this.card.deviceVersions || this.readIn !== sanitizers().getManagementMode()) {
      sanitizers().getDeviceVersion();
    } else {
      this.setClock();
    }
  }

  async onVersions(answer: SanitizerAnswer<typeof ble.CMD_GET_SYSTEM_VERSION_ACK>): Promise<void> {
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
    const { data } = await sanitizers().checkSanitizeHasNewVersionV3(card, upDataInfo);
    runInAction(() => {
      this.hasNewVersion = data ?? this.hasNewVersion;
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
    if (!this.hasClock) {
      this.hasClock = true;
      sanitizers().setDeviceTime();
    }
  }
}
