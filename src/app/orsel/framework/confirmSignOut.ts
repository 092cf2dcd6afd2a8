import { accounts } from '@orsel/cloud/account/AccountController';
import type { Operation } from '@orsel/foundation/results/Outcome';
import { Config } from '@orsel/foundation/session/Config';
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
  const config = Config.getInstance();
  const session = config.getSessionId();
  await store.submitChange(operation, { delay: 0, messageIfUserLeft });
  // The session may have ended during the request, and the next user may have signed in.
  if (!(await operation).failure && config.getSessionId() === session) {
    store.pageView.toLoginPage();
  }
}
