import type { ManagedLockStore } from '@orsel/framework/manage/ManagedLockStore';

/** Whether the user is done with the lock. */
export function askToExit(store: ManagedLockStore): void {
  store.pageView.showWarnPopup({
    content: '确定退出管理模式？',
    canBtnTxt: '取消',
    confirmBtnTxt: '立即退出',
    confirmBtnOnPress: () => store.exitManage(),
  });
}
