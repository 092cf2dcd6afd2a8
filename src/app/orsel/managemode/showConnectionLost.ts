import type { ManagedLockStore } from '@orsel/framework/manage/ManagedLockStore';
import { timeOutIcon } from '@orsel/framework/manage/timeOutIcon';
import { inChinese } from '@orsel/i18n/inChinese';
import { managedLock } from '@orsel/lockchannel/BleMessageController';

export function showConnectionLost(
  store: ManagedLockStore,
  leave = () => store.exitManage(),
): void {
  store.showOnManagementScreens({
    warnIcon: timeOutIcon,
    content: '与门锁断开连接',
    confirmBtnTxt: inChinese.confirm,
    confirmBtnOnPress: leave,
  });
}

/** Unlike `exitManage`, returns to the previous screen and sends no command to the lock. */
export function endManageAndGoBack(store: ManagedLockStore): void {
  managedLock().endManage();
  store.pageView.goBack();
}
