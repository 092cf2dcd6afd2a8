import { D1_API } from '@orsel/cloud/api/D1_API';
import { currentUserSettings } from '@orsel/foundation/storage/currentUserSettings';
import { withReactKeys } from '../withReactKeys';

export async function getD1UnlockRecord(
  lockSn: string,
  pageIndex: number,
  pageSize: number,
  signal?: AbortSignal,
) {
  const request = { lockSn, pageIndex, pageSize };
  const { data } = await D1_API.GET_LOCK_UNLOCK_RECORD(request, undefined, signal);
  return withReactKeys(data);
}

export async function getD1WarningRecord(lockSn: string, pageIndex: number, pageSize: number) {
  const settings = currentUserSettings();
  const { data } = await D1_API.GET_LOCK_WARNING_RECORD({ lockSn, pageIndex, pageSize });
  const newest = data?.[0];
  if (pageIndex === 0 && newest) {
    settings.setD1LockWarnMsgTime(lockSn, newest.triggerTime);
  }
  return withReactKeys(data);
}

/** A seen alarm is left out if there is a `lastUnlockRecord` to show instead. */
export async function hasNewD1WarningRecord(
  lockSn: string,
  pageIndex: number,
  pageSize: number,
  lastUnlockRecord: object | null | undefined,
) {
  const settings = currentUserSettings();
  const { data } = await D1_API.GET_LOCK_WARNING_RECORD({ lockSn, pageIndex, pageSize });
  const newest = data?.[0];
  if (!newest) {
    return { showMask: false };
  }
  const showMask = newest.triggerTime > (await settings.getD1LockWarnMsgTime(lockSn));
  return showMask || !isUnlockRecord(lastUnlockRecord)
    ? { warningRecord: newest, showMask }
    : { showMask };
}

/** If the lock was never opened, the older home screen passes an object whose `timestamp` is null. */
const isUnlockRecord = (record: object | null | undefined) =>
  !!record && !('timestamp' in record && record.timestamp === null);
