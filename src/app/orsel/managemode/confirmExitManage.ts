import { askWhether } from '@orsel/framework/dialogs/confirm';
import type { ManagedLockStore } from '@orsel/framework/manage/ManagedLockStore';
import { inChinese } from '@orsel/i18n/inChinese';

/** Whether the user is done with the lock. */
export async function askToExit(store: ManagedLockStore): Promise<void> {
  const isMeant = await askWhether(store.pageView, {
    content: '确定退出管理模式？',
    canBtnTxt: inChinese.cancel,
    confirmBtnTxt: '立即退出',
  });
  if (isMeant) {
    store.exitManage();
  }
}
