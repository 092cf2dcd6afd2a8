import { confirm } from '@orsel/framework/dialogs/confirm';
import type { ManagedLockStore } from '@orsel/framework/manage/ManagedLockStore';
import { inChinese } from '@orsel/i18n/inChinese';

export const confirmDangerousAction = (
  store: ManagedLockStore,
  headerTitle: string,
  content: string,
  confirmBtnTxt: string,
): Promise<boolean> =>
  confirm(store.pageView, {
    headerTitle,
    content,
    canBtnTxt: inChinese.cancel,
    confirmBtnTxt,
    isDestructive: true,
  });
