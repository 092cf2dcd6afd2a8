import type { CardDeviceInfoModel } from '@orsel/devices/CardDeviceInfoModel';
import { saveLockTimeZone } from '@orsel/foundation/storage/lockTimeZone';
import type { BasePageStore } from '@orsel/framework/BasePageStore';
import { Poll } from '@orsel/framework/Poll';
import { generalLocks } from '@orsel/generallock/GeneralLocalManagerController';
import { observable } from 'mobx';

const BOUND = 1;

const POLL_INTERVAL_MS = 2000;

/** 59 polling intervals. */
const TIMEOUT_S = 118;

interface BindCallbacks {
  /** `lock` is undefined if it isn't in the account's device list yet. */
  onBound: (lock: CardDeviceInfoModel | undefined) => void;
  onTimeout: () => void;
}

/** Polls the cloud until it confirms that a new lock was added. */
export class BindStatusPoll {
  /** Seconds in which the screen was visible. At other times, polling pauses. */
  @observable accessor elapsedSeconds = 0;
  @observable accessor connectionError: string | undefined;

  constructor(
    private readonly store: BasePageStore,
    private readonly callbacks: BindCallbacks,
  ) {}

  start(deviceId: string): void {
    const { store, callbacks } = this;
    const stop = () => {
      stopCounting();
      poll.stop();
    };
    const poll = new Poll(store, {
      fetch: () => generalLocks().getBindGeneralLockStatus(deviceId),
      onSuccess: ({ status, deviceInfo }) => {
        this.connectionError = undefined;
        if (status === BOUND) {
          stop();
          if (deviceInfo) {
            // The user is at the lock, so the lock is in the phone's time zone.
            saveLockTimeZone(deviceInfo.lockSn);
          }
          callbacks.onBound(deviceInfo);
        }
      },
      onFailure: ({ displayMessage }) => {
        this.connectionError = displayMessage;
      },
      intervalMs: POLL_INTERVAL_MS,
    });
    store.runAfter(POLL_INTERVAL_MS, () => poll.start());
    const stopCounting = store.runEvery(1000, () => {
      this.elapsedSeconds += store.isVisible ? 1 : 0;
      if (this.elapsedSeconds >= TIMEOUT_S) {
        stop();
        callbacks.onTimeout();
      }
    });
  }
}
