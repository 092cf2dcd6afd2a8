import type { ManagedLockStore } from '@orsel/framework/manage/ManagedLockStore';
import { timeOutIcon } from '@orsel/framework/manage/timeOutIcon';
import { inChinese } from '@orsel/i18n/inChinese';
import { managedLock } from '@orsel/lockchannel/BleMessageController';

/** Shows that the connection to the lock is lost. Ends management mode when the user closes the popup. */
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

/**
 * Ends management mode and returns to the previous screen. `exitManage` opens the main page instead, and also
 * sends a command to the lock.
 */
export function endManageAndGoBack(store: ManagedLockStore): void {
  managedLock().endManage();
  store.pageView.goBack();
}
