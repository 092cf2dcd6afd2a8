import { deviceProfile } from '@orsel/foundation/constants/deviceProfile';
import { identity } from '@orsel/foundation/constants/identity';
import { DBUtils } from '@orsel/foundation/database/DBUtils';
import { Log_W } from '@orsel/foundation/log/Log';
import { currentUserSettings } from '@orsel/foundation/storage/currentUserSettings';

// Locks that have deleted this phone's key are hidden in the lists, because the cloud may still return them.

const { Smartlock, SmartDoor } = deviceProfile.DEVICE_PROFILE.Category;

interface ListedLock {
  readonly sn?: string;
  /** Serial number in older lists. */
  readonly lockSn?: string;
  /** Undefined in lists that only contain locks. */
  readonly categoryLvL2Name?: string;
  name?: string | null;
}

/** Removes the hidden locks from the list, and sets a default name for locks without one. */
export async function filterRemoveLock<Row extends ListedLock>(
  list: readonly Row[] | null | undefined,
): Promise<Row[]> {
  const hidden = new Set(await currentUserSettings().getDeleteLockSn());
  const shown = (list ?? []).filter(
    ({ sn, lockSn }) => !hidden.has((sn ?? lockSn ?? '').toUpperCase()),
  );
  for (const row of shown) {
    const category = row.categoryLvL2Name || Smartlock;
    if (!row.name && (category === Smartlock || category === SmartDoor)) {
      row.name = `${identity.APP_DEVELOPER.BRAND_NAME}锁`;
    }
  }
  return shown;
}

/** Hides a lock, and deletes its temporary passwords from this phone. */
export async function removeLocalLock(lockSn: string): Promise<void> {
  const settings = currentUserSettings();
  const history = DBUtils.getTempPwdHelper();
  const hidden = (await settings.getDeleteLockSn()) ?? [];
  settings.setDeleteLockSn([...new Set([...hidden, lockSn.toUpperCase()])]);
  await history
    .delete(lockSn)
    .catch((error) => Log_W('The passwords of a removed lock could not be deleted', error));
}

/** Shows a hidden lock again, after it was added anew. */
export async function resumeLocalLock(lockSn: string): Promise<void> {
  const settings = currentUserSettings();
  const hidden = await settings.getDeleteLockSn();
  if (lockSn && hidden) {
    settings.setDeleteLockSn(hidden.filter((sn) => sn !== lockSn.toUpperCase()));
  }
}
