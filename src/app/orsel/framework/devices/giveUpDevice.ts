import type { CardDeviceInfoModel } from '@orsel/devices/CardDeviceInfoModel';
import { isSanitizer } from '@orsel/devices/cardKinds';
import { cloudOf } from '@orsel/generallock/lockCloud';
import { d1Locks } from '@orsel/lockfamilies/SmartLockLocalController';
import { sanitizers } from '@orsel/sanitizer/logic/SanitizerLocalController';
import type { BasePageStore } from '../BasePageStore';

/** Takes a device off the account. `onGone` hears that it has worked. */
export function giveUpDevice(
  store: BasePageStore,
  card: CardDeviceInfoModel,
  onGone = () => {},
): Promise<void> {
  return store.whileLoading(
    isSanitizer(card)
      ? store.request(sanitizers().deleteDevice(card.sn, card.deviceModel), onGone)
      : leaveLock(store, card, onGone),
  );
}

function leaveLock(store: BasePageStore, card: CardDeviceInfoModel, onGone: () => void) {
  return store.request(cloudOf(card).leave(), () => {
    // Its temporary passwords are of no use any more.
    store.request(d1Locks().clearTempPwdHistory(card.sn), undefined, undefined, { isAsked: false });
    onGone();
  });
}
