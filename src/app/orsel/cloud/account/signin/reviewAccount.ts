import { identity } from '@orsel/foundation/constants/identity';
import { Log } from '@orsel/foundation/log/Log';
import { Config } from '@orsel/foundation/session/Config';
import { onNextSignOut } from '@orsel/foundation/session/signOutCallbacks';
import type { PhoneNumber } from '../../keys/keyService';

const { IOS, ANDROID } = identity.REVIEW_TEST_ACCOUNT;

/** An empty setting disables the account. */
const matches = (setting: string, account: string) => setting !== '' && account === setting;

/** True for the accounts of app store reviewers. */
export const isReviewAccount = (account: string) =>
  matches(IOS, account) || matches(ANDROID, account);

/**
 * Sets the flag `isTestAccount` if the iOS reviewer signs in, and clears it for everyone else. The flag hides
 * errors and allows a fixed SMS code.
 */
export function updateReviewerFlag(account: string): boolean {
  const isReview = matches(IOS, account);
  Config.getInstance().setIsTestAccount(isReview);
  if (isReview) {
    onNextSignOut(() => Config.getInstance().setIsTestAccount(false));
  }
  return isReview;
}

/**
 * Returns the phone number that the user entered. For the iOS reviewer, corrects the country code and sets
 * the flag `isTestAccount`.
 */
export const getSignInPhoneNumber = (phoneNumber: string, countryCode: string): PhoneNumber => ({
  phoneNumber,
  countryCode: updateReviewerFlag(phoneNumber) ? '86' : countryCode,
});

/** Logs a step of the sign-in, but only for the iOS reviewer ("test account"). Never pass user data. */
export function textAccountLog(operation: string, step: number, name: string): void {
  if (Config.getInstance().getIsTestAccount()) {
    Log('审核日志', operation, step, name);
  }
}
