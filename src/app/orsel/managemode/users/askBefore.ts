import { COLOR } from '@orsel/foundation/constants/COLOR';
import { askWhether } from '@orsel/framework/dialogs/askWhether';
import type { ManagedLockStore } from '@orsel/framework/manage/ManagedLockStore';

/** Whether the user means what bars somebody from the door, or can't be undone. */
export const askBefore = (
  store: ManagedLockStore,
  headerTitle: string,
  content: string,
  confirmBtnTxt: string,
): Promise<boolean> =>
  askWhether(store.pageView, {
    headerTitle,
    content,
    canBtnTxt: '取消',
    confirmBtnTxt,
    confirmBtnColor: COLOR.COLOR_DA1111,
  });
