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

const CONFIRMATION_TIMEOUT_MS = 5000;

/** The light of the lock's screen, which makes visitors visible at night. */
export class FillLight {
  @observable accessor isSupported = false;
  private readonly setting: Setting<boolean>;
  private onReported: (isOn: boolean) => void = () => undefined;

  /** `tid` returns the ID of the video session. */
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

  /** Loads whether the lock has this light, and whether it is on by default. */
  async load(card: CardDeviceInfoModel): Promise<void> {
    // This operation works for General locks too.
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

  @action onLightChange(isOn: boolean): void {
    this.setting.setConfirmed(isOn);
    this.onReported(isOn);
  }

  private async change(isOn: boolean): Promise<boolean> {
    const confirmation = new Promise<boolean>((resolve) => {
      this.onReported = (reported) => reported === isOn && resolve(true);
      this.store.runAfter(CONFIRMATION_TIMEOUT_MS, () => resolve(false));
    });
    const request = generalLocks().toggleFillLight(this.tid(), isOn ? ON : OFF);
    // The content of the response doesn't matter.
    if (!(await this.store.request(mapOutcome(request, () => true)))) {
      return false;
    }
    const hasChanged = await confirmation;
    if (!hasChanged && !this.store.ending) {
      this.store.pageView.showHUDMessage(strings('errorMessage.optError'));
    }
    return hasChanged;
  }
}
