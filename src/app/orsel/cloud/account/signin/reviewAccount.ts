import { identity } from '@orsel/foundation/constants/identity';
import { Log } from '@orsel/foundation/log/Log';
import { Config } from '@orsel/foundation/session/Config';
import { onSignOut } from '@orsel/foundation/session/signOutCallbacks';
import type { PhoneNumber } from '../../keys/keyService';

const { IOS, ANDROID } = identity.REVIEW_TEST_ACCOUNT;

/** An account that isn't set is nobody's. */
const belongsTo = (reviewer: string, account: string) => reviewer !== '' && account === reviewer;

/** The stores' reviewers sign in on phones that never had their key. */
export const isReviewAccount = (account: string) =>
  belongsTo(IOS, account) || belongsTo(ANDROID, account);

/** Marks the run while this account signs in or is signed in: its failures are not shown. */
export function markReviewAccount(account: string): boolean {
  const isReview = belongsTo(IOS, account);
  Config.getInstance().setIsTestAccount(isReview);
  if (isReview) {
    onSignOut(() => Config.getInstance().setIsTestAccount(false));
  }
  return isReview;
}

/** The number that signs in; reviewers may have chosen any country. */
export const signInPhoneNumber = (phoneNumber: string, countryCode: string): PhoneNumber => ({
  phoneNumber,
  countryCode: markReviewAccount(phoneNumber) ? '86' : countryCode,
});

/** Writes down how far a reviewer got: the step's name, and no value ever. */
export function textAccountLog(operation: string, step: number, name: string): void {
  if (Config.getInstance().getIsTestAccount()) {
    Log('审核日志', operation, step, name);
  }
}
