import type { CardDeviceInfoModel } from '@orsel/devices/CardDeviceInfoModel';
import { locks } from '@orsel/foundation/constants/locks';
import type { Operation } from '@orsel/foundation/results/Outcome';
import type { BasePageStore } from '@orsel/framework/BasePageStore';
import { GeneralLocalManagerController } from '@orsel/generallock/GeneralLocalManagerController';
import { strings } from '@orsel/i18n/strings';
import { LocalManagerController } from '@orsel/lockfamilies/LocalManagerController';
import { SmartLockLocalController } from '@orsel/lockfamilies/SmartLockLocalController';
import { SanitizerLocalController } from '@orsel/sanitizer/logic/SanitizerLocalController';
import { isSanitizer } from './cardRules';

const { D1, General } = locks.LOCK_ARCHITECTURE_TYPE;

/** Takes a device off the account. `onGone` hears that it has worked. */
export function giveUpDevice(
  store: BasePageStore,
  card: CardDeviceInfoModel,
  onGone: () => void,
): Promise<void> {
  return store.whileLoading(
    isSanitizer(card) ? leaveSanitizer(store, card, onGone) : leaveLock(store, card, onGone),
  );
}

function leaveSanitizer(
  store: BasePageStore,
  { sn, deviceModel }: CardDeviceInfoModel,
  onGone: () => void,
) {
  return store.request(
    SanitizerLocalController.getInstance().deleteDevice(sn, deviceModel),
    onGone,
    ({ displayMessage }) => {
      // Most of the cloud's refusals have no words of their own here.
      if (!displayMessage) {
        store.pageView.showHUDMessage(strings('errorMessage.optError'));
      }
    },
  );
}

function leaveLock(store: BasePageStore, card: CardDeviceInfoModel, onGone: () => void) {
  return store.request(lockGone(card), () => {
    // Its temporary passwords are of no use any more.
    store.request(SmartLockLocalController.getInstance().clearTempPwdHistory(card.sn));
    onGone();
  });
}

function lockGone(card: CardDeviceInfoModel): Operation<unknown> {
  switch (card.architectureType) {
    case D1:
      return SmartLockLocalController.getInstance().unbindLock(card.sn);
    case General:
      return GeneralLocalManagerController.getInstance().deleteLock(card);
    default:
      return LocalManagerController.getInstance().deleteLock(card);
  }
}
