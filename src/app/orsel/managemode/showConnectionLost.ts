import type { ManagedLockStore } from '@orsel/framework/manage/ManagedLockStore';
import { timeOutIcon } from '@orsel/framework/manage/timeOutIcon';
import { inChinese } from '@orsel/i18n/inChinese';
import { managedLock } from '@orsel/lockchannel/BleMessageController';

/** Shows that the connection is lost for good, then ends management mode. */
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

/** Ends management mode for an unreachable lock: sends no command, and goes back. */
export function endManageAndGoBack(store: ManagedLockStore): void {
  managedLock().endManage();
  store.pageView.goBack();
}
