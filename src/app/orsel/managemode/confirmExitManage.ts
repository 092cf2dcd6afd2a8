import { confirm } from '@orsel/framework/dialogs/confirm';
import type { ManagedLockStore } from '@orsel/framework/manage/ManagedLockStore';
import { inChinese } from '@orsel/i18n/inChinese';

/** Ends management mode if the user confirms it. */
export async function confirmExitManage(store: ManagedLockStore): Promise<void> {
  const isConfirmed = await confirm(store.pageView, {
    content: '确定退出管理模式？',
    canBtnTxt: inChinese.cancel,
    confirmBtnTxt: '立即退出',
  });
  if (isConfirmed) {
    store.exitManage();
  }
}
