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

/** For the two older settings screens, which are always in Chinese. */
const defaultTexts: SignOutTexts = {
  headerTitle: '退出登录',
  content: '确定退出当前账号？',
  canBtnTxt: inChinese.cancel,
  confirmBtnTxt: inChinese.confirm,
};

/** Asks for confirmation, signs the user out and opens the login screen. */
export async function confirmSignOut(store: BasePageStore, texts = defaultTexts) {
  if (await confirm(store.pageView, texts)) {
    await leaveAccount(store, accounts().logout(), strings('done.signedOut'));
  }
}

/**
 * Opens the login screen after `operation` has signed the user out or deleted the account, even if the user
 * has stopped waiting.
 */
export async function leaveAccount(
  store: BasePageStore,
  operation: Operation<unknown>,
  messageIfUserLeft: string,
): Promise<void> {
  await store.submitChange(operation, { delay: 0, messageIfUserLeft });
  if (!(await operation).failure) {
    store.pageView.toLoginPage();
  }
}
