import { DBUtils } from '@orsel/foundation/database/DBUtils';
import { Log_W } from '@orsel/foundation/log/Log';
import { currentSignInId } from '@orsel/foundation/session/signOutCallbacks';

/** A password that was created on this phone. Its middle is masked. */
export type TempPwdRow = Awaited<ReturnType<typeof getTempPwdHistory>>[number];

/** Newest first. */
export const getTempPwdHistory = (lockSn: string) => DBUtils.getTempPwdHelper().getList(lockSn);

export async function clearTempPwdHistory(lockSn: string): Promise<void> {
  await DBUtils.getTempPwdHelper().delete(lockSn);
}

/** Deletes the temporary passwords of locks that are no longer in the account. */
export async function deleteTempPwdHistoryWithNoExistLock(
  devices: readonly { readonly sn?: string }[] | null | undefined,
): Promise<void> {
  if (!Array.isArray(devices)) {
    return;
  }
  const signInId = currentSignInId();
  const helper = DBUtils.getTempPwdHelper();
  const present = new Set(devices.map(({ sn }) => sn?.toUpperCase()));
  try {
    const stored = new Set((await helper.getAllLocks()).map(({ lockSn }) => lockSn));
    const removed = [...stored].filter((lockSn) => !present.has(lockSn.toUpperCase()));
    // Another user may have signed in, with passwords for the same locks.
    if (currentSignInId() === signInId) {
      await Promise.all(removed.map((lockSn) => helper.delete(lockSn)));
    }
  } catch (error) {
    Log_W('The temporary passwords of removed locks could not be deleted', error);
  }
}
