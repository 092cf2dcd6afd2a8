import type { CardDeviceInfoModel } from '@orsel/devices/CardDeviceInfoModel';
import { locks } from '@orsel/foundation/constants/locks';
import { generalLocks } from '@orsel/generallock/GeneralLocalManagerController';
import type { BasePageStore } from '../BasePageStore';

const { D1, General } = locks.LOCK_ARCHITECTURE_TYPE;

const titles: Readonly<Record<string, string | undefined>> = {
  [General]: '请输入门锁用户密码',
  [D1]: '请输入门锁远程开锁密码',
};

export const lockPasswordTitle = ({ architectureType }: CardDeviceInfoModel): string =>
  titles[architectureType] ?? '请输入门锁管理密码';

interface LockPasswordOptions {
  title?: string;
  isStillNeeded?: () => boolean;
}

/**
 * Prompts for the password that a lock requires for remote operations. If the user has no password on a
 * General lock, explains this instead. Resolves with undefined if no password was entered.
 */
export async function promptForLockPassword(
  store: BasePageStore,
  card: CardDeviceInfoModel,
  { title = lockPasswordTitle(card), isStillNeeded = () => true }: LockPasswordOptions = {},
): Promise<string | undefined> {
  if (card.architectureType === General) {
    const passwordCheck = generalLocks().getPasswordState(card);
    if (!(await store.showLoadingWhile(store.request(passwordCheck)))) {
      return undefined;
    }
  }
  if (store.hasUserLeft || !isStillNeeded()) {
    return undefined;
  }
  return store.pageView.showKeyboard({ title });
}
