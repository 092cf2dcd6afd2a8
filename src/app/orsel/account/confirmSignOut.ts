import { AccountController } from '@orsel/cloud/account/AccountController';
import type { BasePageStore } from '@orsel/framework/BasePageStore';

interface Question {
  headerTitle: string;
  content: string;
  canBtnTxt: string;
  confirmBtnTxt: string;
}

/** As both settings screens ask it, in every language. */
const fromSettings: Question = {
  headerTitle: '退出登录',
  content: '确定退出当前账号？',
  canBtnTxt: '取消',
  confirmBtnTxt: '确定',
};

/** Signs the user out once they have said so, and leads to the login. */
export function confirmSignOut(store: BasePageStore, question = fromSettings) {
  const { pageView } = store;
  pageView.showWarnPopup({
    ...question,
    confirmBtnOnPress: () =>
      store.whileLoading(
        store.request(AccountController.getInstance().logout(), () => pageView.toLoginPage()),
      ),
  });
}
