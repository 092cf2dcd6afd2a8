import { getKeyIdAsList } from '@orsel/appwide/phoneKeys';
import { OrselAPI } from '@orsel/cloud/api/OrselAPI';
import { idsOf, type LockIds } from '../lockIds';
import { withReactKeys } from '../withReactKeys';

/** Pages start at 1. `keyType`: where the phone stores its key for the lock, a `USE_LOCAL_KEY_TYPE`. */
export async function getTolvinUnlockRecord(
  card: LockIds,
  page: number,
  pageSize: number,
  keyType: number,
  signal?: AbortSignal,
) {
  const keyIds = await getKeyIdAsList(keyType);
  const request = { ...idsOf(card), page, pageSize, keyIds };
  const { data } = await OrselAPI.GET_UNLOCK_RECORD(request, undefined, signal);
  return withReactKeys(data);
}
