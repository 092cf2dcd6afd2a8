import type { CardDeviceInfoModel } from '@orsel/devices/CardDeviceInfoModel';
import type { DeviceProfile } from '@orsel/devices/profiles/DeviceProfile';
import { isiOS } from '@orsel/foundation/screen/PlatformUtils';
import type { BasePageStore } from '@orsel/framework/BasePageStore';
import { strings } from '@orsel/i18n/strings';
import { action, observable, observableRef, runInAction } from 'mobx';
import type { FirmwareUpdate } from '../../logic/firmware/findUpdates';
import type { UpgradePackage, UpgradeRecord } from '../../logic/firmware/upgradePackage';
import { sanitizers } from '../../logic/SanitizerLocalController';

const getChunksPerSecond = () => (isiOS() ? 4 : 6);
const OTHER_STEPS_MINUTES = 6;
/** `TransferPopup` shows the result. */
const withoutToast = { shouldSkipToast: true };

/**
 * A firmware update over Bluetooth. Downloads the package to the phone, then sends it to the sanitizer. An
 * interrupted transfer can be resumed.
 */
export class BleUpgrade {
  @observable accessor phase: 'offered' | 'ready' | 'running' | 'done' | 'failed' = 'offered';
  @observable accessor percent = 0;
  @observable accessor isRestarting = false;
  /** Why the update failed, if there is a message for it. */
  reason: string | undefined;
  @observableRef private accessor pkgDesc: UpgradePackage | undefined;

  /** `record` is null if the sanitizer has to install intermediate firmware before the new one. */
  constructor(
    private readonly store: BasePageStore,
    private readonly update: FirmwareUpdate,
    private readonly record: UpgradeRecord | null,
  ) {}

  /** True if the sanitizer already has a part of the firmware. */
  get isResumed(): boolean {
    return this.pkgDesc?.resume !== undefined;
  }

  /** Minutes. Undefined until the package is ready. */
  get estimatedTime(): number | undefined {
    if (!this.pkgDesc) {
      return undefined;
    }
    const { totalSplitPkgCount, sentSplitPkgCount } = this.pkgDesc;
    return (
      Math.floor((totalSplitPkgCount - sentSplitPkgCount) / getChunksPerSecond() / 60) +
      OTHER_STEPS_MINUTES
    );
  }

  /** Downloads and unpacks the package. Resolves to true if it is ready to send. */
  async prepare(): Promise<boolean> {
    await this.store.request(sanitizers().getUpgradePkgDescFile(this.update, this.record), {
      onSuccess: (pkgDesc) => {
        this.pkgDesc = pkgDesc;
        this.phase = 'ready';
      },
      onFailure: ({ displayMessage }) =>
        // The error of a failed download doesn't mention a missing network.
        this.fail(this.store.isNetwork ? displayMessage : strings('errorMessage.networkError')),
      ...withoutToast,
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
    const controller = new AbortController();
    store.addCleanup(() => controller.abort());
    await store.request(
      sanitizers().upgradeOverBle({
        card,
        profile,
        pkgDesc,
        signal: controller.signal,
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
        ...withoutToast,
      },
    );
  }

  private fail(reason: string | undefined) {
    this.reason = reason;
    this.phase = 'failed';
  }
}
