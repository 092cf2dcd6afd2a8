import { BaseException } from '@orsel/foundation/errors/BaseException';
import { Config } from '@orsel/foundation/session/Config';
import { clearCache } from '@orsel/foundation/session/clearCache';
import { globalSettingDao } from '@orsel/foundation/storage/globalSettingDao';
import { D1_API } from '../../api/D1_API';
import { OrselAPI } from '../../api/OrselAPI';
import { checkValue } from '../checkValue';
import { getKeyIds } from '../phoneKeyIds';

const MAY_GO_ON = 0;
const HAS_DEVICES = -1;

/** Has the cloud send the code that deletes the account, unless devices are still bound to it. */
export async function revokeAccountReq(): Promise<typeof MAY_GO_ON | typeof HAS_DEVICES> {
  const session = Config.getInstance().getSessionId();
  const { data: devices } = await D1_API.GET_LOCK_CARD_LIST({ keyIds: await getKeyIds() });
  if (Array.isArray(devices) && devices.length > 0) {
    return HAS_DEVICES;
  }
  const { resultCode } = await OrselAPI.REVOKE_ACCOUNT_REQ({ chkval: await checkValue(session) });
  const { ERROR_HTTP_REVOKE_ACCOUNT_HAS_DEVICES } = BaseException;
  return resultCode === ERROR_HTTP_REVOKE_ACCOUNT_HAS_DEVICES ? HAS_DEVICES : MAY_GO_ON;
}

export async function revokeAccount(smsCode: string): Promise<true> {
  const session = Config.getInstance().getSessionId();
  await OrselAPI.SUBMIT_REVOKE_ACCOUNT({ chkval: await checkValue(session, smsCode) });
  globalSettingDao.setLastAccount(null);
  clearCache();
  return true;
}
