import type { CardDeviceInfoModel } from '@orsel/devices/CardDeviceInfoModel';
import { remoteOperations } from '@orsel/foundation/constants/remoteOperations';
import { mapOutcome } from '@orsel/foundation/results/mapOutcome';
import { Setting } from '@orsel/framework/Setting';
import { generalLocks } from '@orsel/generallock/GeneralLocalManagerController';
import { strings } from '@orsel/i18n/strings';
import { tolvinLocks } from '@orsel/lockfamilies/LocalManagerController';
import { action, actionBound, observable, runInAction } from 'mobx';
import type { DoorVideoStore } from '../video/DoorVideoStore';

const { REMOTE_OUTLOOK_LOCK_LIGHT_ON: ON, REMOTE_OUTLOOK_LOCK_LIGHT_OFF: OFF } =
  remoteOperations.REMOTE_LOOK_OUTSIDE_CMD;

/** In milliseconds: how long the lock may take to answer. */
const LIGHT_TIMEOUT_MS = 5000;

/** By the light of a lock's screen one sees who stands before it at night. */
export class ScreenLight {
  @observable accessor isSupported = false;
  private readonly setting: Setting<boolean>;
  private answer: (isOn: boolean) => void = () => undefined;

  /** `tid`: that of the look, once there is one. */
  constructor(
    private readonly store: DoorVideoStore,
    private readonly tid: () => string,
  ) {
    this.setting = new Setting(store, { change: (isOn) => this.change(isOn) });
  }

  get isOn(): boolean {
    return this.setting.value ?? false;
  }

  get isChanging(): boolean {
    return this.setting.isPending;
  }

  /** A lock that can't tell is taken for one without. */
  async loadSupport(card: CardDeviceInfoModel): Promise<void> {
    const { data } = await tolvinLocks().lockSupportScreenFillLight(card);
    if (data) {
      runInAction(() => {
        this.isSupported = data.supportScreenFillLight;
        this.setting.setConfirmed(data.defValue);
      });
    }
  }

  @actionBound toggle(): Promise<void> {
    return this.setting.request(!this.isOn);
  }

  /** The lock tells, whoever has changed it. */
  @action onLightChange(isOn: boolean): void {
    this.setting.setConfirmed(isOn);
    this.answer(isOn);
  }

  private async change(isOn: boolean): Promise<boolean> {
    const isTaken = new Promise<boolean>((resolve) => {
      this.answer = (now) => now === isOn && resolve(true);
      this.store.runAfter(LIGHT_TIMEOUT_MS, () => resolve(false));
    });
    const order = generalLocks().toggleFillLight(this.tid(), isOn ? ON : OFF);
    if (!(await this.store.request(mapOutcome(order, () => true)))) {
      return false;
    }
    const hasChanged = await isTaken;
    if (!hasChanged && !this.store.ending) {
      this.store.pageView.showHUDMessage(strings('errorMessage.optError'));
    }
    return hasChanged;
  }
}
