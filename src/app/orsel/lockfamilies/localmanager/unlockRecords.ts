import { OrselAPI } from '@orsel/cloud/api/OrselAPI';
import { listedKeyId } from '../appwide/phoneKeys';
import { idsOf, type LockIds } from '../lockIds';
import { withMd5Value } from '../withMd5Value';

/** In the cloud's order. Pages count from 1. */
export async function getUnlockRecord(
  card: LockIds,
  page: number,
  pageSize: number,
  keyType: number,
) {
  const keyIds = await listedKeyId(keyType);
  const { data } = await OrselAPI.GET_UNLOCK_RECORD({ ...idsOf(card), page, pageSize, keyIds });
  return withMd5Value(data);
}
