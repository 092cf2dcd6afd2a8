import type { ManagedLockStore } from '@orsel/framework/manage/ManagedLockStore';
import { timeOutIcon } from '@orsel/framework/manage/timeOutIcon';
import { inChinese } from '@orsel/i18n/inChinese';
import { managedLock } from '@orsel/lockchannel/BleMessageController';

/** The link to the lock has gone for good, and with it all that can be done here. */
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

/** Leads to where the user has begun to look for the lock, which hears of nothing any more. */
export function endManageAndGoBack(store: ManagedLockStore): void {
  managedLock().endManage();
  store.pageView.goBack();
}
