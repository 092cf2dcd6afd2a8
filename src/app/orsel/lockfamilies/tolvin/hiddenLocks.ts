import { deviceProfile } from '@orsel/foundation/constants/deviceProfile';
import { identity } from '@orsel/foundation/constants/identity';
import { DBUtils } from '@orsel/foundation/database/DBUtils';
import { Log_W } from '@orsel/foundation/log/Log';
import { currentUserSettings } from '@orsel/foundation/storage/currentUserSettings';

// Locks that were taken off this phone at the door, while the cloud may still list them. Their
// serials are kept in upper case.

const { Smartlock, SmartDoor } = deviceProfile.DEVICE_PROFILE.Category;

/** A card or a row of one of the clouds' lists. */
interface ListedLock {
  readonly sn?: string;
  /** The serial in older lists. */
  readonly lockSn?: string;
  /** Missing in lists that hold only locks. */
  readonly categoryLvL2Name?: string;
  name?: string | null;
}

/** The list without the hidden locks. A lock that nobody has named gets a name. */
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

export async function removeLocalLock(lockSn: string): Promise<void> {
  const settings = currentUserSettings();
  const history = DBUtils.getTempPwdHelper();
  const hidden = (await settings.getDeleteLockSn()) ?? [];
  settings.setDeleteLockSn([...new Set([...hidden, lockSn.toUpperCase()])]);
  await history
    .delete(lockSn)
    .catch((error) => Log_W('The passwords of a removed lock stay', error));
}

/** The lock has been added again. */
export async function resumeLocalLock(lockSn: string): Promise<void> {
  const settings = currentUserSettings();
  const hidden = await settings.getDeleteLockSn();
  if (lockSn && hidden) {
    settings.setDeleteLockSn(hidden.filter((one) => one !== lockSn.toUpperCase()));
  }
}
