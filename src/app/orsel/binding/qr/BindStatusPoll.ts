import type { CardDeviceInfoModel } from '@orsel/devices/CardDeviceInfoModel';
import { noteBesideLock } from '@orsel/foundation/storage/lockTimeZone';
import type { BasePageStore } from '@orsel/framework/BasePageStore';
import { Poll } from '@orsel/framework/Poll';
import { generalLocks } from '@orsel/generallock/GeneralLocalManagerController';
import { observable } from 'mobx';

const BOUND = 1;

/** Milliseconds between an answer of the cloud and the next question. */
const GAP = 2000;

/** In seconds. */
const PATIENCE = 118;

interface Outcome {
  /** `lock`: its card, if it is among the account's devices yet. */
  onBound: (lock: CardDeviceInfoModel | undefined) => void;
  onTimeout: () => void;
}

/** Waits until a new lock has told the cloud that it is bound. */
export class LockWait {
  /** How long that takes already. Time in the background doesn't count: nothing is asked there. */
  @observable accessor seconds = 0;
  /** Why the cloud can't be asked for the moment. */
  @observable accessor trouble: string | undefined;

  constructor(
    private readonly store: BasePageStore,
    private readonly outcome: Outcome,
  ) {}

  begin(deviceId: string): void {
    const { store, outcome } = this;
    const end = () => {
      stopCounting();
      poll.stop();
    };
    const poll = new Poll(store, {
      ask: () => generalLocks().getBindGeneralLockStatus(deviceId),
      take: ({ status, deviceInfo }) => {
        this.trouble = undefined;
        if (status === BOUND) {
          end();
          if (deviceInfo) {
            noteBesideLock(deviceInfo.lockSn);
          }
          outcome.onBound(deviceInfo);
        }
      },
      onFailure: ({ displayMessage }) => {
        this.trouble = displayMessage;
      },
      gap: GAP,
    });
    store.after(GAP, () => poll.start());
    const stopCounting = store.every(1000, () => {
      this.seconds += store.isSeen ? 1 : 0;
      if (this.seconds >= PATIENCE) {
        end();
        outcome.onTimeout();
      }
    });
  }
}
