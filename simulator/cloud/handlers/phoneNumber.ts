import { orselAccountCalls } from '@orsel/cloud/api/orselAccountCalls';
import { keyService } from '../../keys/KeyService';
import { Refusal } from '../../ServiceError';
import type { World } from '../../world/World';
import type { Account } from '../accounts/Account';
import { accounts } from '../accounts/Accounts';
import { forgetSmsCode, isSmsCode, sendSmsCode } from '../accounts/smsCodes';
import { answers } from '../CallHandlers';

interface PhoneNumber {
  readonly phoneNumber: string;
  readonly countryCode: string;
}

/** Nobody else may have the number. The user proves their present one first. */
function ownerOfFree(
  world: World,
  account: Account,
  { phoneNumber, countryCode }: PhoneNumber,
): string {
  if ((accounts(world).find(countryCode, phoneNumber) ?? account) !== account) {
    throw new Refusal('ERROR_HTTP_CHANGE_PHONE_NUMBER_REGISTERED');
  }
  return countryCode + phoneNumber;
}

function expectCode(
  world: World,
  account: Account,
  fields: PhoneNumber & { readonly code: string; readonly secretCode: string },
): string {
  const owner = ownerOfFree(world, account, fields);
  if (!isSmsCode(world, owner, fields.secretCode, fields.code)) {
    throw new Refusal('ERROR_HTTP_CHANGE_PHONE_NUMBER_VERIFY_CODE_ERROR');
  }
  return owner;
}

export const phoneNumber = answers(orselAccountCalls, {
  CHANGE_PHONENUMBER_AUTHENTICATE_CODE: ({ world, account, fields }) =>
    sendSmsCode(world, ownerOfFree(world, account, fields)),

  CHECK_CHANGE_PHONENUMBER_AUTHENTICATE_CODE({ world, account, fields }) {
    expectCode(world, account, fields);
  },

  CHANGE_PHONENUMBER({ world, account, fields }) {
    const owner = expectCode(world, account, fields);
    forgetSmsCode(world, fields.secretCode);
    keyService(world).rename(account.owner, owner);
    account.phoneNumber = fields.phoneNumber;
    account.countryCode = fields.countryCode;
  },
});
