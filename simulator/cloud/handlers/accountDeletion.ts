import { orselAccountCalls } from '@orsel/cloud/api/orselAccountCalls';
import { checkValueOf } from '../../keys/checkValue';
import { ServiceError } from '../../ServiceError';
import { accounts } from '../accounts/Accounts';
import { sessions } from '../accounts/Sessions';
import { lastSmsCode, sendSmsCode } from '../accounts/smsCodes';
import { handleCalls } from '../CallHandlers';

export const accountDeletion = handleCalls(orselAccountCalls, {
  REVOKE_ACCOUNT_REQ(request) {
    const { world, account, session, fields } = request;
    request.requireCheckValue(fields.chkval, session.id);
    if (account.devices.length > 0) {
      throw new ServiceError('ERROR_HTTP_REVOKE_ACCOUNT_HAS_DEVICES');
    }
    sendSmsCode(world, account.fullPhoneNumber);
  },

  SUBMIT_REVOKE_ACCOUNT(request) {
    const { world, account, session, fields } = request;
    // The request contains only a checksum of the code.
    const code = lastSmsCode(world, account.fullPhoneNumber);
    if (fields.chkval !== checkValueOf(world, session.id + code)) {
      throw new ServiceError('ERROR_HTTP_LOGIN_CODE_ERROR');
    }
    accounts(world).remove(account);
    sessions(world).endAllOf(account);
  },
});
