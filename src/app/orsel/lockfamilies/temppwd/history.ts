import { DBUtils } from '@orsel/foundation/database/DBUtils';
import { Log_W } from '@orsel/foundation/log/Log';
import { currentSignInId } from '@orsel/foundation/session/signOutCallbacks';

/** A password that was created on this phone; its middle is masked. */
export type TempPwdRow = Awaited<ReturnType<typeof getTempPwdHistory>>[number];

/** The newest first. */
export const getTempPwdHistory = (lockSn: string) => DBUtils.getTempPwdHelper().getList(lockSn);

export async function clearTempPwdHistory(lockSn: string): Promise<void> {
  await DBUtils.getTempPwdHelper().delete(lockSn);
}

/**
 * Forgets the temporary passwords of locks that are not among the account's devices any more. What
 * is no list says nothing about them.
 */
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
    const kept = new Set((await helper.getAllLocks()).map(({ lockSn }) => lockSn));
    const gone = [...kept].filter((lockSn) => !present.has(lockSn.toUpperCase()));
    // The next user may have signed in meanwhile, with passwords for the same locks.
    if (currentSignInId() === signInId) {
      await Promise.all(gone.map((lockSn) => helper.delete(lockSn)));
    }
  } catch (error) {
    Log_W('Passwords of former locks stay', error);
  }
}
