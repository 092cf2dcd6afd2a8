import type { CardDeviceInfoModel } from '@orsel/devices/CardDeviceInfoModel';
import type { DeviceProfile } from '@orsel/devices/profiles/DeviceProfile';
import { isiOS } from '@orsel/foundation/screen/PlatformUtils';
import type { BasePageStore } from '@orsel/framework/BasePageStore';
import { strings } from '@orsel/i18n/strings';
import { action, observable, observableRef, runInAction } from 'mobx';
import type { FirmwareUpdate } from '../../logic/firmware/findUpdates';
import type { PackageDescription, UpgradeRecord } from '../../logic/firmware/upgradePackage';
import { sanitizers } from '../../logic/SanitizerLocalController';

/** Pieces of firmware that go to the sanitizer in a second. */
const getChunksPerSecond = () => (isiOS() ? 4 : 6);
/** Minutes for all that is not the transfer. */
const RESTART_MINUTES = 6;
/** `TransferPopup` tells how it ends. */
const byPopup = { shouldSkipToast: true };

/**
 * New firmware that the phone brings to the sanitizer beside it: first the package comes to the phone, then
 * it goes out. What breaks off goes on from there the next time.
 */
export class BleUpgrade {
  @observable accessor phase: 'offered' | 'ready' | 'running' | 'done' | 'failed' = 'offered';
  /** Of the transfer, as a whole number. */
  @observable accessor percent = 0;
  @observable accessor isRestarting = false;
  /** Why it has failed, where there are words for that. */
  reason: string | undefined;
  @observableRef private accessor pkgDesc: PackageDescription | undefined;

  /** `record`: what the sanitizer remembers; null when it wants another package first. */
  constructor(
    private readonly store: BasePageStore,
    private readonly update: FirmwareUpdate,
    private readonly record: UpgradeRecord | null,
  ) {}

  /** The sanitizer has a part of it already. */
  get isResumed(): boolean {
    return this.pkgDesc?.resume !== undefined;
  }

  /** In minutes. */
  get estimatedTime(): number | undefined {
    if (!this.pkgDesc) {
      return undefined;
    }
    const { totalSplitPkgCount, sentSplitPkgCount } = this.pkgDesc;
    return (
      Math.floor((totalSplitPkgCount - sentSplitPkgCount) / getChunksPerSecond() / 60) +
      RESTART_MINUTES
    );
  }

  /** Downloads the package unless it is here, and looks into it. Gives whether it can be sent. */
  async prepare(): Promise<boolean> {
    await this.store.request(sanitizers().getUpgradePkgDescFile(this.update, this.record), {
      onSuccess: (pkgDesc) => {
        this.pkgDesc = pkgDesc;
        this.phase = 'ready';
      },
      onFailure: ({ displayMessage }) =>
        // A download doesn't say why it has failed.
        this.fail(this.store.isNetwork ? displayMessage : strings('errorMessage.networkError')),
      ...byPopup,
    });
    return this.phase === 'ready';
  }

  async start(card: CardDeviceInfoModel, profile: DeviceProfile): Promise<void> {
    const { store, pkgDesc } = this;
    if (!pkgDesc || this.phase !== 'ready' || store.isUnmounted) {
      return;
    }
    runInAction(() => {
      this.phase = 'running';
    });
    const leaving = new AbortController();
    store.untilUnmount(() => leaving.abort());
    await store.request(
      sanitizers().upgradeOverBle({
        ...{ card, profile, pkgDesc, signal: leaving.signal },
        onProgress: action(({ percent, isRestarting }) => {
          this.percent = percent;
          this.isRestarting = isRestarting;
        }),
      }),
      {
        onSuccess: () => {
          this.phase = 'done';
        },
        onFailure: ({ displayMessage }) => this.fail(displayMessage),
        ...byPopup,
      },
    );
  }

  private fail(reason: string | undefined) {
    this.reason = reason;
    this.phase = 'failed';
  }
}
