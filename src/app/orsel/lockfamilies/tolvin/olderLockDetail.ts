import { D1_API } from '@orsel/cloud/api/D1_API';
import { OrselAPI } from '@orsel/cloud/api/OrselAPI';
import type { D1UnlockRecord } from '@orsel/cloud/api/responses/d1';
import type { LockHomeDetail } from '@orsel/cloud/api/responses/locks';
import { getKeyIdByConnectType } from '@orsel/cloud/keys/phoneKeyIds';
import { locks } from '@orsel/foundation/constants/locks';
import { records } from '@orsel/foundation/constants/records';
import { DBUtils } from '@orsel/foundation/database/DBUtils';
import { Log_W } from '@orsel/foundation/log/Log';
import { currentSignInId } from '@orsel/foundation/session/signOutCallbacks';
import { currentUserSettings } from '@orsel/foundation/storage/currentUserSettings';
import type { HomeLock } from './olderLockList';

// Details of the lock on the older home screen.

type Nullable<Row> = { readonly [Field in keyof Row]?: Row[Field] | null };

interface LastUnlock extends Omit<NonNullable<LockHomeDetail['lastUnlockRecord']>, 'userId'> {
  readonly userId: number | string;
  readonly userAvatar: string;
}

export interface HomeDetail extends HomeLock {
  readonly door?: number | null;
  readonly useKeyType?: number | null;
  readonly showActiveTime?: boolean;
  readonly activeTime?: number;
  readonly remoteAuth?: number;
  readonly lastUnlockRecord?: Nullable<LastUnlock> | null;
}

export async function getStoredDetail(lock: HomeLock): Promise<HomeDetail | undefined> {
  const [stored] = await DBUtils.getLockDetailHelper().getLockHomeDetail(lock.lockSn);
  return (
    stored && {
      ...lock,
      door: stored.door,
      power: stored.power,
      powerUnknow: stored.powerUnknow,
      online: stored.online,
      useKeyType: lock.connectType,
      showActiveTime: false,
      lastUnlockRecord: {
        operationType: stored.lastUnlockRecord_operationType,
        producer: stored.lastUnlockRecord_producer,
        timestamp: stored.lastUnlockRecord_timestamp,
        type: stored.lastUnlockRecord_type,
        userName: stored.lastUnlockRecord_userName,
        currentUser: stored.lastUnlockRecord_currentUser,
        userId: stored.lastUnlockRecord_userId,
      },
    }
  );
}

export async function fetchDetail(lock: HomeLock): Promise<HomeDetail> {
  const signInId = currentSignInId();
  currentUserSettings().setCurrentLockSn(lock.lockSn);
  if (lock.showType !== locks.LOCK_INFO_SHOW_TYPE_NORMAL) {
    return lock;
  }
  const detail = await (lock.D1Lock ? fetchD1Detail(lock) : fetchTolvinDetail(lock));
  if (currentSignInId() === signInId) {
    await saveDetail(detail).catch((error) =>
      Log_W('The details of a lock could not be stored', error),
    );
  }
  return detail;
}

async function fetchTolvinDetail(lock: HomeLock): Promise<HomeDetail> {
  const { lockSn, name, showType, connectType, D1Lock } = lock;
  const { data } = await OrselAPI.GET_LOCK_HOME_DETAIL({
    // The older lock list only contains the serial number.
    lockSn,
    devId: '',
    deviceId: '',
    keyId: await getKeyIdByConnectType(connectType ?? locks.USE_LOCAL_KEY_TYPE.DEFAULT),
  });
  const useKeyType = connectType;
  const online = Boolean(data?.online);
  return { ...data, online, lockSn, name, showType, useKeyType, D1Lock, showActiveTime: true };
}

async function fetchD1Detail(lock: HomeLock): Promise<HomeDetail> {
  const { lockSn } = lock;
  const { data } = await D1_API.GET_LOCK_UNLOCK_RECORD({ lockSn, pageIndex: 0, pageSize: 1 });
  const [last] = data ?? [];
  return { ...lock, useKeyType: lock.connectType, lastUnlockRecord: last && toLastUnlock(last) };
}

function toLastUnlock({ type, openTime, lockUid, displayName, portrait }: D1UnlockRecord) {
  const isRemote = type === records.D1_UNLOCK_KEY_TYPE.PHONE_UNLOCK_EVENT;
  return {
    operationType: type,
    timestamp: openTime * 1000,
    type,
    userName: isRemote ? displayName || '用户' : `用户${lockUid}`,
    userId: lockUid,
    userAvatar: portrait,
  };
}

async function saveDetail({
  lockSn,
  lastUnlockRecord: last,
  ...detail
}: HomeDetail): Promise<void> {
  const helper = DBUtils.getLockDetailHelper();
  await helper.delete(lockSn);
  await helper.save({
    lockSn,
    power: detail.power,
    powerUnknow: detail.powerUnknow,
    online: detail.online,
    door: detail.door,
    lastUnlockRecord_operationType: last?.operationType,
    lastUnlockRecord_producer: last?.producer,
    lastUnlockRecord_timestamp: last?.timestamp,
    lastUnlockRecord_type: last?.type,
    lastUnlockRecord_userName: last?.userName,
    lastUnlockRecord_currentUser: last?.currentUser,
    lastUnlockRecord_userId: last?.userId === undefined ? null : String(last.userId),
  });
}
