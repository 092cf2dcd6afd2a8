import { identity } from '@orsel/foundation/constants/identity';
import { locks } from '@orsel/foundation/constants/locks';
import { DBUtils } from '@orsel/foundation/database/DBUtils';
import { Config } from '@orsel/foundation/session/Config';
import { UserSettingDao } from '@orsel/foundation/storage/UserSettingDao';
import { device } from '@platform/device';
import { D1_API } from '../api/D1_API';
import { SystemManager } from '../bridges/SystemManager';
import { getKeyIdByConnectType } from '../keys/phoneKeyIds';
import { JPushMessageManager } from '../push/JPushMessageManager';
import type { KeyUse } from './UserActionModel';

const DAY_MS = 24 * 60 * 60 * 1000;
const { QEV, KEYSTORE } = locks.USE_LOCAL_KEY_TYPE;
const { ACTION_KEY } = identity.USER_ACTION.ACTION_ID;

/**
 * Sends a report, at most once a day. It says when each of the phone's two keys was last used. After a
 * failure, the next call tries again.
 */
export async function reportKeyUsage(): Promise<void> {
  const actions = DBUtils.getUserActionHelper();
  const config = Config.getInstance();
  const settings = new UserSettingDao(config.getAccount());
  const unreported = await actions.getDataByActionType(ACTION_KEY);
  const now = Date.now();
  if (
    unreported.length === 0 ||
    now - (await settings.getCollectKeyUseInfoReportLastTime()) < DAY_MS
  ) {
    return;
  }
  const phone = {
    platform: config.getPlatform(),
    mobileModel: await new SystemManager().getProducer(),
    systemVersion: device.systemVersion,
    registrationId: await new JPushMessageManager().getRegistrationID(),
    appVersion: device.appVersion,
  };
  for (const [keyType, lastUsedKeyTime] of findLastUses(unreported)) {
    const keyId = await getKeyIdByConnectType(keyType);
    await D1_API.USER_KEY_USAGE_INFO({ connectType: keyType, keyId, ...phone, lastUsedKeyTime });
  }
  settings.setCollectKeyUseInfoReportLastTime(now);
  // Despite its name, this deletes the reported actions.
  await actions.updateStatus(ACTION_KEY, now);
}

interface LoggedUse {
  /** A `KeyUse` as a JSON string. */
  readonly data: string | null;
  readonly timestamp: number;
}

/** Returns the last use of each key type. `uses` must start with the newest one. */
function findLastUses(uses: readonly LoggedUse[]): ReadonlyMap<number, number> {
  const times = new Map<number, number>();
  for (const { data, timestamp } of uses) {
    const { keyType }: KeyUse = JSON.parse(data ?? '{}');
    if ((keyType === QEV || keyType === KEYSTORE) && !times.has(keyType)) {
      times.set(keyType, timestamp);
    }
  }
  return times;
}
