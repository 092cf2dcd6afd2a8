import type { CardDeviceInfoModel } from '@orsel/devices/CardDeviceInfoModel';
import { saveLockTimeZone } from '@orsel/foundation/storage/lockTimeZone';
import type { BasePageStore } from '@orsel/framework/BasePageStore';
import { Poll } from '@orsel/framework/Poll';
import { generalLocks } from '@orsel/generallock/GeneralLocalManagerController';
import { observable } from 'mobx';

const BOUND = 1;

/** Milliseconds between an answer of the cloud and the next question. */
const POLL_INTERVAL_MS = 2000;

/** In seconds. */
const TIMEOUT_S = 118;

interface BindCallbacks {
  /** `lock`: its card, if it is among the account's devices yet. */
  onBound: (lock: CardDeviceInfoModel | undefined) => void;
  onTimeout: () => void;
}

/** Waits until a new lock has told the cloud that it is bound. */
export class BindStatusPoll {
  /** How long that takes already. Time in the background doesn't count: nothing is asked there. */
  @observable accessor elapsedSeconds = 0;
  /** Why the cloud can't be asked for the moment. */
  @observable accessor connectionError: string | undefined;

  constructor(
    private readonly store: BasePageStore,
    private readonly callbacks: BindCallbacks,
  ) {}

  start(deviceId: string): void {
    const { store, callbacks } = this;
    const end = () => {
      stopCounting();
      poll.stop();
    };
    const poll = new Poll(store, {
      fetch: () => generalLocks().getBindGeneralLockStatus(deviceId),
      onSuccess: ({ status, deviceInfo }) => {
        this.connectionError = undefined;
        if (status === BOUND) {
          end();
          if (deviceInfo) {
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
        end();
        callbacks.onTimeout();
      }
    });
  }
}
