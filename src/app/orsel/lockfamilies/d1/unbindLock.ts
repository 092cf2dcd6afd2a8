import { D1_API } from '@orsel/cloud/api/D1_API';
import { isUnanswered } from '@orsel/cloud/rest/requestFailures';
import { removeStoredCard } from '@orsel/devices/removeStoredCard';
import { EventType } from '@orsel/foundation/constants/EventType';
import { errorCodes } from '@orsel/foundation/constants/errorCodes';
import { AppEventBus } from '@orsel/foundation/events/AppEventBus';
import { ignoreAlreadyDone, verifyOnFailure } from '@orsel/foundation/results/verifyOnFailure';
import { fetchConnectivity } from '@platform/connectivity';
import { isLockUser } from './addLockUser';

// UNBIND_LOCK removes a user from a lock. Without a user ID, it removes the lock from the signed-in user's
// account.

export async function removeD1Lock(lockSn: string): Promise<string> {
  // This error means that the lock is no longer in the account.
  await ignoreAlreadyDone(
    D1_API.UNBIND_LOCK({ lockSn, uid: '' }),
    errorCodes.ERROR_HTTP_USER_NOT_AUTH,
  );
  await removeStoredCard(lockSn);
  return lockSn;
}

export async function removeLockUser(lockSn: string, uid?: string | number): Promise<string> {
  if (uid === undefined || uid === '') {
    throw new Error('The user to remove has no ID');
  }
  await verifyOnFailure<unknown>(
    D1_API.UNBIND_LOCK({ lockSn, uid }),
    // If the response was lost, the user may have been removed anyway.
    async (failure) =>
      isUnanswered(failure) &&
      (await fetchConnectivity()).isConnected &&
      !(await isLockUser(lockSn, uid)),
  );
  AppEventBus.emit(EventType.EVENT_TYPE_ON_DEVICE_USER_GONE, uid);
  return lockSn;
}
