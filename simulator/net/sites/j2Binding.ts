import { locks } from '@orsel/foundation/constants/locks';
import { settings } from '@orsel/foundation/settings';
import { accounts } from '../../cloud/accounts/Accounts';
import { sendSmsCode } from '../../cloud/accounts/smsCodes';
import { lockRegistry } from '../../devices/lock/LockRegistry';
import { scheduleSmsBinding } from '../../devices/lock/smsBinding';
import { ServiceError } from '../../ServiceError';
import { jsonResponse, site } from '../Site';

const { LOCK_INFO_SHOW_TYPE_PHONE_NOT_AUTH } = locks;

/**
 * Handles the URL in the QR code of a J2 lock. The URL contains the phone number that the user has typed on
 * the lock.
 */
export const j2Binding = site([`${settings.platformUrl}/j2/bind`], {
  answer({ world, url: { searchParams } }) {
    const mobile = searchParams.get('mobile') ?? '';
    const lock = lockRegistry(world).findBySerial(searchParams.get('uid') ?? '');
    const account = accounts(world).findByFullPhoneNumber(mobile);
    try {
      if (!account) {
        throw new ServiceError(
          'ERROR_HTTP_SMS_BIND_PHONE_NOT_REGISTER',
          'The number has no account',
        );
      }
      if (!lock) {
        throw new ServiceError('ERROR_HTTP_SMS_BIND_PHONE_CODE_EXPIRE', 'No lock shows this code');
      }
      const row = account.cardRows().find(({ sn }) => sn === lock.serial);
      // Any other type means that the lock already knows this phone.
      if (row && row.extData?.showType !== LOCK_INFO_SHOW_TYPE_PHONE_NOT_AUTH) {
        throw new ServiceError(
          'ERROR_TYPE_SMS_BIND_PHONE_ALREADY',
          'The lock already has a key for this phone',
        );
      }
      sendSmsCode(world, account.fullPhoneNumber);
      scheduleSmsBinding(lock, account);
    } catch (error) {
      if (!(error instanceof ServiceError)) {
        throw error;
      }
      return jsonResponse({ ret: error.code, error: error.message });
    }
    return jsonResponse({ ret: 0, error: '', phone: mobile.slice(-4) });
  },
});
