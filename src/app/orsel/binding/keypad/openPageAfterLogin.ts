import { BleErrorCode } from '@orsel/foundation/constants/BleErrorCode';
import { Log_W } from '@orsel/foundation/log/Log';
import type { ManagedLockStore } from '@orsel/framework/manage/ManagedLockStore';
import { tolvinLocks } from '@orsel/lockfamilies/LocalManagerController';
import type { NearbyLockParams } from './NearbyLockParams';

/**
 * Opens the next screen after the management password was accepted. `isPhoneKnown`: the lock already has a
 * key of this phone.
 */
export function openPageAfterLogin(
  store: ManagedLockStore,
  params: NearbyLockParams,
  isPhoneKnown: boolean,
): void {
  const { pageView } = store;
  const { deviceProfile, isSelectLock, engineerModeEnable } = params;
  if (engineerModeEnable) {
    pageView.replace('cardManageHomePage', { deviceProfile });
    return;
  }
  // Shows the lock in the lock list again, which hides locks that have deleted this phone's key.
  tolvinLocks()
    .resumeLocalLock(store.lock?.lockSn ?? '')
    .catch((error) => Log_W('The lock could not be made visible on this phone', error));
  if (!isPhoneKnown) {
    pageView.replace('selectUser', { deviceProfile });
  } else if (isSelectLock) {
    const retCode = BleErrorCode.BLE_ERR_BIZ_KEY_ALREADY_EXISTS;
    pageView.replace('authPhoneResult', { retCode, deviceProfile });
  } else {
    pageView.replace('cardManageHomePage', { deviceProfile });
  }
}
