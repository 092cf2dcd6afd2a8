import { DBUtils } from '@orsel/foundation/database/DBUtils';
import { BaseException } from '@orsel/foundation/errors/BaseException';
import { Log_W } from '@orsel/foundation/log/Log';
import { verifyOnFailure } from '@orsel/foundation/results/verifyOnFailure';
import { Config } from '@orsel/foundation/session/Config';
import { clearCache } from '@orsel/foundation/session/clearCache';
import { globalSettingDao } from '@orsel/foundation/storage/globalSettingDao';
import { UserSettingDao } from '@orsel/foundation/storage/UserSettingDao';
import { D1_API } from '../../api/D1_API';
import { OrselAPI } from '../../api/OrselAPI';
import { computeCheckValue } from '../../keys/checkValue';
import { getKeyIds } from '../../keys/phoneKeyIds';
import { isUnanswered } from '../../rest/requestFailures';
import { fetchUserId } from '../fetchUserId';

const CODE_SENT = 0;
const HAS_DEVICES = -1;

/** Requests the SMS code for deleting the account, unless the account still has devices. */
export async function revokeAccountReq(): Promise<typeof CODE_SENT | typeof HAS_DEVICES> {
  const session = Config.getInstance().getSessionId();
  // The list contains devices of all kinds, not only D1 locks.
  const { data: devices } = await D1_API.GET_LOCK_CARD_LIST({ keyIds: await getKeyIds() });
  if (Array.isArray(devices) && devices.length > 0) {
    return HAS_DEVICES;
  }
  const { resultCode } = await OrselAPI.REVOKE_ACCOUNT_REQ({
    chkval: await computeCheckValue(session),
  });
  const { ERROR_HTTP_REVOKE_ACCOUNT_HAS_DEVICES } = BaseException;
  return resultCode === ERROR_HTTP_REVOKE_ACCOUNT_HAS_DEVICES ? HAS_DEVICES : CODE_SENT;
}

export async function revokeAccount(smsCode: string): Promise<true> {
  const config = Config.getInstance();
  const userId = config.getUserId();
  const number = { phoneNumber: config.getAccount(), countryCode: config.getCountryCode() ?? '' };
  const chkval = await computeCheckValue(config.getSessionId(), smsCode);
  await verifyOnFailure<unknown>(
    OrselAPI.SUBMIT_REVOKE_ACCOUNT({ chkval }),
    async (failure) => mayHaveSucceeded(failure) && (await fetchUserId(number)) === undefined,
  );
  // The session may have ended during the request, and the next user may have signed in.
  if (config.getUserId() === userId) {
    globalSettingDao.setLastAccount(null);
    clearCache(); // signs out
  }
  await deleteAccountData(number.phoneNumber, userId);
  return true;
}

/**
 * The account may have been deleted despite the error: either the response was lost, or the phone repeated
 * the request after the session had been deleted with the account.
 */
const mayHaveSucceeded = (failure: unknown) =>
  isUnanswered(failure) ||
  (failure instanceof BaseException && failure.code === BaseException.ERROR_HTTP_AUTH_EXPIRE);

async function deleteAccountData(account: string, userId: string) {
  const removals = await Promise.allSettled([
    DBUtils.remove(userId),
    new UserSettingDao(account).removeAll(),
  ]);
  for (const removal of removals) {
    if (removal.status === 'rejected') {
      Log_W('Some data of a deleted account remains on the phone', removal.reason);
    }
  }
}
