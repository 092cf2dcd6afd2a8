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

const DAY = 24 * 60 * 60 * 1000;
const { QEV, KEYSTORE } = locks.USE_LOCAL_KEY_TYPE;
const { ACTION_KEY } = identity.USER_ACTION.ACTION_ID;

/**
 * Tells the platform when each of the phone's two keys was last used, once a day at most. After a
 * failure the next check tries again.
 */
export async function reportKeyUsage(): Promise<void> {
  const actions = DBUtils.getUserActionHelper();
  const config = Config.getInstance();
  const settings = new UserSettingDao(config.getAccount());
  const waiting = await actions.getDataByActionType(ACTION_KEY);
  const now = Date.now();
  if (waiting.length === 0 || now - (await settings.getCollectKeyUseInfoReportLastTime()) < DAY) {
    return;
  }
  const phone = {
    platform: config.getPlatform(),
    mobileModel: await new SystemManager().getProducer(),
    systemVersion: device.systemVersion,
    registrationId: await new JPushMessageManager().getRegistrationID(),
    appVersion: device.appVersion,
  };
  for (const [connectType, lastUsedKeyTime] of lastUses(waiting)) {
    const keyId = await getKeyIdByConnectType(connectType);
    await D1_API.USER_KEY_USAGE_INFO({ connectType, keyId, ...phone, lastUsedKeyTime });
  }
  settings.setCollectKeyUseInfoReportLastTime(now);
  await actions.updateStatus(ACTION_KEY, now);
}

interface LoggedUse {
  /** A `KeyUse` as JSON text. */
  readonly data: string | null;
  readonly timestamp: number;
}

/** When each type of key was last used. `uses` begins with the newest. */
function lastUses(uses: readonly LoggedUse[]): ReadonlyMap<number, number> {
  const times = new Map<number, number>();
  for (const { data, timestamp } of uses) {
    const { keyType }: KeyUse = JSON.parse(data ?? '{}');
    if ((keyType === QEV || keyType === KEYSTORE) && !times.has(keyType)) {
      times.set(keyType, timestamp);
    }
  }
  return times;
}
