import { accounts } from '@orsel/cloud/account/AccountController';
import type { Operation } from '@orsel/foundation/results/Outcome';
import { inChinese } from '@orsel/i18n/inChinese';
import { strings } from '@orsel/i18n/strings';
import type { BasePageStore } from './BasePageStore';
import { confirm } from './dialogs/confirm';

interface SignOutTexts {
  headerTitle: string;
  content: string;
  canBtnTxt?: string;
  confirmBtnTxt?: string;
}

/** As both settings screens ask it, in every language. */
const defaultTexts: SignOutTexts = {
  headerTitle: '退出登录',
  content: '确定退出当前账号？',
  canBtnTxt: inChinese.cancel,
  confirmBtnTxt: inChinese.confirm,
};

/** Signs the user out once they have said so, and leads to the login. */
export async function confirmSignOut(store: BasePageStore, texts = defaultTexts) {
  if (await confirm(store.pageView, texts)) {
    await leaveAccount(store, accounts().logout(), strings('done.signedOut'));
  }
}

/**
 * `ending`: what ends the session. Once it has, the app is of no use, also to who has stopped waiting: they
 * read `done`, for the login takes the place of whatever they do by then.
 */
export async function leaveAccount(
  store: BasePageStore,
  signOut: Operation<unknown>,
  messageIfUserLeft: string,
): Promise<void> {
  await store.submitChange(signOut, { delay: 0, messageIfUserLeft });
  if (!(await signOut).failure) {
    store.pageView.toLoginPage();
  }
}
