import { AccountController } from '@orsel/cloud/account/AccountController';
import type { BasePageStore } from '@orsel/framework/BasePageStore';

interface Question {
  headerTitle: string;
  content: string;
  canBtnTxt: string;
  confirmBtnTxt: string;
}

/** The store hears an `ACCOUNT_LOGOUT` when the user has signed out. */
export function confirmSignOut(store: BasePageStore, question: Question) {
  const { pageView } = store;
  pageView.showWarnPopup({
    ...question,
    confirmBtnOnPress: () => {
      pageView.showHUDLoading();
      AccountController.getInstance().logout(store);
    },
  });
}
