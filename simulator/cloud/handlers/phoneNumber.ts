/*
 * Moves an account to a new phone number in three calls: send a code, check it, then make the
 * change. Each later call repeats the checks of the earlier ones, so the change doesn't depend on
 * the app having made the check call. The code stays in place until the change itself uses it up.
 */
import { orselAccountCalls } from '@orsel/cloud/api/orselAccountCalls';
import { keyService } from '../../keys/KeyService';
import { ServiceError } from '../../ServiceError';
import type { World } from '../../world/World';
import type { Account } from '../accounts/Account';
import { accounts } from '../accounts/Accounts';
import { deleteSmsCode, isValidSmsCode, sendSmsCode } from '../accounts/smsCodes';
import { handleCalls } from '../CallHandlers';

interface PhoneNumber {
  readonly phoneNumber: string;
  readonly countryCode: string;
}

/** Accepts the account's current number, which the user confirms before entering a new one. */
function requireFreeNumber(
  world: World,
  account: Account,
  { phoneNumber, countryCode }: PhoneNumber,
): string {
  // A number without an account falls back to `account` and so counts as free. Only a different
  // account with this number causes the error.
  if ((accounts(world).find(countryCode, phoneNumber) ?? account) !== account) {
    throw new ServiceError('ERROR_HTTP_CHANGE_PHONE_NUMBER_REGISTERED');
  }
  return countryCode + phoneNumber;
}

function requireVerifiedNumber(
  world: World,
  account: Account,
  fields: PhoneNumber & { readonly code: string; readonly secretCode: string },
): string {
  const fullPhoneNumber = requireFreeNumber(world, account, fields);
  if (!isValidSmsCode(world, fullPhoneNumber, fields.secretCode, fields.code)) {
    throw new ServiceError('ERROR_HTTP_CHANGE_PHONE_NUMBER_VERIFY_CODE_ERROR');
  }
  return fullPhoneNumber;
}

export const phoneNumber = handleCalls(orselAccountCalls, {
  CHANGE_PHONENUMBER_AUTHENTICATE_CODE: ({ world, account, fields }) =>
    sendSmsCode(world, requireFreeNumber(world, account, fields)),

  CHECK_CHANGE_PHONENUMBER_AUTHENTICATE_CODE({ world, account, fields }) {
    // The result is dropped, since only the errors matter to the app. The code isn't deleted,
    // because the final call needs it again.
    requireVerifiedNumber(world, account, fields);
  },

  CHANGE_PHONENUMBER({ world, account, fields }) {
    const fullPhoneNumber = requireVerifiedNumber(world, account, fields);
    deleteSmsCode(world, fields.secretCode);
    // The user key is filed under the full number, so it has to move along. This happens while
    // `account` still holds the old number.
    keyService(world).changeOwner(account.fullPhoneNumber, fullPhoneNumber);
    account.phoneNumber = fields.phoneNumber;
    account.countryCode = fields.countryCode;
  },
});
