import { errorCodes } from '@orsel/foundation/constants/errorCodes';
import { settings } from '@orsel/foundation/settings';
import { accounts } from '../../cloud/accounts/Accounts';
import { sendSmsCode } from '../../cloud/accounts/smsCodes';
import { Refusal } from '../../Refusal';
import { jsonAnswer, site } from '../Site';

/**
 * The address in the code that a J2 lock shows: …/j2/bind?mobile=13800000001. Whoever asks it has the
 * code sent with which that phone is bound at the lock.
 */
export const j2Binding = site([`${settings.platformUrl}/j2/bind`], {
  answer({ world, address }) {
    const mobile = address.searchParams.get('mobile') ?? '';
    const account = accounts(world).find('86', mobile);
    if (!account) {
      return jsonAnswer({
        ret: errorCodes.ERROR_HTTP_SMS_BIND_PHONE_NOT_REGISTER,
        error: 'The number has no account',
      });
    }
    try {
      sendSmsCode(world, account.owner);
    } catch (refusal) {
      if (!(refusal instanceof Refusal)) {
        throw refusal;
      }
      return jsonAnswer({ ret: refusal.code, error: refusal.message });
    }
    return jsonAnswer({ ret: 0, error: '', phone: mobile });
  },
});
