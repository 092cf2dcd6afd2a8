import { accounts } from '@orsel/cloud/account/AccountController';
import type { Operation } from '@orsel/foundation/results/Outcome';
import { inChinese } from '@orsel/i18n/inChinese';
import type { BasePageStore } from './BasePageStore';
import { askWhether } from './dialogs/askWhether';

interface Question {
  headerTitle: string;
  content: string;
  canBtnTxt?: string;
  confirmBtnTxt?: string;
}

/** As both settings screens ask it, in every language. */
const fromSettings: Question = {
  headerTitle: '退出登录',
  content: '确定退出当前账号？',
  canBtnTxt: inChinese.cancel,
  confirmBtnTxt: inChinese.confirm,
};

/** Signs the user out once they have said so, and leads to the login. */
export async function confirmSignOut(store: BasePageStore, question = fromSettings) {
  if (await askWhether(store.pageView, question)) {
    await leaveAccount(store, accounts().logout());
  }
}

/** `order`: what ends the session. Once it has, the app is of no use, also to who has stopped waiting. */
export async function leaveAccount(store: BasePageStore, order: Operation<unknown>): Promise<void> {
  await store.whileLoading(store.request(order), { delay: 0 });
  if (!(await order).failure) {
    store.pageView.toLoginPage();
  }
}
