import { D1_API } from '@orsel/cloud/api/D1_API';
import { OrselAPI } from '@orsel/cloud/api/OrselAPI';
import type { D1LastUnlockRecord, D1LockRow } from '@orsel/cloud/api/responses/d1';
import { getKeyIds } from '@orsel/cloud/keys/phoneKeyIds';
import { locks } from '@orsel/foundation/constants/locks';
import { DBUtils } from '@orsel/foundation/database/DBUtils';
import type { LockInfoModel } from '@orsel/foundation/database/LockInfoModel';
import { Log_W } from '@orsel/foundation/log/Log';
import { currentSignInId } from '@orsel/foundation/session/signOutCallbacks';
import { currentUserSettings } from '@orsel/foundation/storage/currentUserSettings';
import { filterRemoveLock } from './hiddenLocks';

// The lock list of the older home screen, which shows one lock at a time.

export interface HomeLock extends LockInfoModel {
  lockSn: string;
  /** Time of the last unlock in milliseconds. Only set for D1 locks. */
  latest?: number;
}

interface HomeLocks {
  locks: HomeLock[];
  /** The lock that the screen shows when it opens. */
  currentLockSn: string | null;
}

const currentLockSn = () => currentUserSettings().getCurrentLockSn();

export async function getStoredLocks(): Promise<HomeLocks> {
  return { locks: await DBUtils.getLockHelper().getList(), currentLockSn: await currentLockSn() };
}

export async function fetchLocks(): Promise<HomeLocks> {
  const signInId = currentSignInId();
  const current = await currentLockSn();
  // Drops the locks that have deleted this phone's key.
  const shown = await filterRemoveLock([...(await fetchD1Locks()), ...(await fetchTolvinLocks())]);
  if (currentSignInId() === signInId) {
    await saveLocks(shown).catch((error) => Log_W('The lock list could not be stored', error));
  }
  return { locks: shown, currentLockSn: current };
}

async function saveLocks(shown: readonly HomeLock[]): Promise<void> {
  const helper = DBUtils.getLockHelper();
  await helper.deleteAll();
  // Uses the index as the ID, because the two clouds may use the same ID for different locks.
  for (const [id, lock] of shown.entries()) {
    await helper.save({ ...lock, id });
  }
}

async function fetchTolvinLocks(): Promise<HomeLock[]> {
  const { data } = await OrselAPI.GET_LOCK_LIST({ keyIds: await getKeyIds() });
  return data ?? [];
}

async function fetchD1Locks(): Promise<HomeLock[]> {
  const { data: rows } = await D1_API.GET_LOCK_LIST();
  if (!rows?.length) {
    return [];
  }
  const lockSns = rows.map(({ lockSn }) => lockSn).join();
  const { data: last } = await D1_API.GET_LOCK_LAST_UNLOCK_RECORD({ lockSns });
  return rows.map((row, id) => toHomeLock(row, id, last?.[row.lockSn]));
}

/** The D1 cloud doesn't report the state of its locks, so they are shown as online. */
function toHomeLock(
  { lockSn, nickname, master, deviceModel }: D1LockRow,
  id: number,
  last: D1LastUnlockRecord | undefined,
): HomeLock {
  return {
    id,
    lockSn,
    name: nickname,
    master,
    deviceModel,
    status: 0,
    showType: locks.LOCK_INFO_SHOW_TYPE_NORMAL,
    power: 100,
    battery: 100,
    online: true,
    latest: (last?.openTime ?? 0) * 1000,
    powerUnknow: true,
    connectType: locks.USE_LOCAL_KEY_TYPE.QEV,
    D1Lock: true,
  };
}
