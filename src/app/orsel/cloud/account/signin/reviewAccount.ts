import { identity } from '@orsel/foundation/constants/identity';
import { Log } from '@orsel/foundation/log/Log';
import { Config } from '@orsel/foundation/session/Config';
import { onSignOut } from '@orsel/foundation/session/signOutCallbacks';
import type { PhoneNumber } from '../../keys/keyService';

const { IOS, ANDROID } = identity.REVIEW_TEST_ACCOUNT;

/** An empty setting matches no account. */
const matches = (setting: string, account: string) => setting !== '' && account === setting;

/** App store reviewers sign in on phones that don't have their key. */
export const isReviewAccount = (account: string) =>
  matches(IOS, account) || matches(ANDROID, account);

/** Sets a flag that hides errors while the reviewer signs in and uses the app. */
export function markReviewAccount(account: string): boolean {
  const isReview = matches(IOS, account);
  Config.getInstance().setIsTestAccount(isReview);
  if (isReview) {
    onSignOut(() => Config.getInstance().setIsTestAccount(false));
  }
  return isReview;
}

/** The country code of the reviewer's account is always 86. */
export const getSignInPhoneNumber = (phoneNumber: string, countryCode: string): PhoneNumber => ({
  phoneNumber,
  countryCode: markReviewAccount(phoneNumber) ? '86' : countryCode,
});

/** Logs the steps of a reviewer's sign-in. Never pass user data. */
export function textAccountLog(operation: string, step: number, name: string): void {
  if (Config.getInstance().getIsTestAccount()) {
    Log('审核日志', operation, step, name);
  }
}
