import type { CardDeviceInfoModel } from '@orsel/devices/CardDeviceInfoModel';
import { locks } from '@orsel/foundation/constants/locks';
import { generalLocks } from '@orsel/generallock/GeneralLocalManagerController';
import type { BasePageStore } from '../BasePageStore';

const { D1, General } = locks.LOCK_ARCHITECTURE_TYPE;

const titles: Readonly<Record<string, string | undefined>> = {
  [General]: '请输入门锁用户密码',
  [D1]: '请输入门锁远程开锁密码',
};

/** Which password it is depends on the family of the lock. */
export const lockPasswordTitle = ({ architectureType }: CardDeviceInfoModel): string =>
  titles[architectureType] ?? '请输入门锁管理密码';

interface LockPasswordOptions {
  title?: string;
  /** Whether it still matters: a keypad that comes late would ask for nothing. */
  isStillNeeded?: () => boolean;
}

/**
 * Asks for the password that a lock wants before it does anything from afar. Gives nothing when the user
 * has closed the keypad, has gone elsewhere, or has no password; the last they are told.
 */
export async function promptForLockPassword(
  store: BasePageStore,
  card: CardDeviceInfoModel,
  { title = lockPasswordTitle(card), isStillNeeded = () => true }: LockPasswordOptions = {},
): Promise<string | undefined> {
  if (card.architectureType === General) {
    const state = generalLocks().getPasswordState(card);
    if (!(await store.showLoadingWhile(store.request(state)))) {
      return undefined;
    }
  }
  if (store.hasUserLeft || !isStillNeeded()) {
    return undefined;
  }
  return store.pageView.showKeyboard({ title });
}
