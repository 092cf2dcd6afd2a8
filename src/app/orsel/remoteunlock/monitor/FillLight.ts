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

/** How long the lock may take to confirm a change. */
const LIGHT_TIMEOUT_MS = 5000;

/** The light of the lock's screen, which makes visitors visible at night. */
export class FillLight {
  @observable accessor isSupported = false;
  private readonly setting: Setting<boolean>;
  private onReported: (isOn: boolean) => void = () => undefined;

  /** `tid` returns the ID of the current session, or an empty string before it starts. */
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

  /**
   * Loads whether the lock has this light, and whether it is on by default. If the request fails, the app
   * offers no switch for it.
   */
  async load(card: CardDeviceInfoModel): Promise<void> {
    // Works for General locks too: the result depends only on the card and the firmware version.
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

  /** Called when the lock reports a change, whichever user made it. */
  @action onLightChange(isOn: boolean): void {
    this.setting.setConfirmed(isOn);
    this.onReported(isOn);
  }

  private async change(isOn: boolean): Promise<boolean> {
    const confirmation = new Promise<boolean>((resolve) => {
      this.onReported = (reported) => reported === isOn && resolve(true);
      this.store.runAfter(LIGHT_TIMEOUT_MS, () => resolve(false));
    });
    // Only the success of the request matters, not the content of the response.
    const request = generalLocks().toggleFillLight(this.tid(), isOn ? ON : OFF);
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
