import { d1Calls } from '@orsel/cloud/api/d1Calls';
import { connections } from '@orsel/foundation/constants/connections';
import { d1Locks } from '../../devices/d1/d1Locks';
import { ServiceError } from '../../ServiceError';
import { accounts } from '../accounts/Accounts';
import { handleCalls } from '../CallHandlers';
import { savedKeys } from '../d1Keys';
import { networkSetups } from '../networkSetups';
import { verifyUserSignature } from '../userSignature';

const { INIT, SUCCESS, TIMEOUT_OR_NOTEXIST } = connections.NET_CONFIG_STATUS;

/** Connects a D1 lock to the home network, and saves its keys in the cloud. */
export const lockSetup = handleCalls(d1Calls, {
  GET_CONFIG_NET_TASK_ID: ({ world }) => networkSetups(world).begin(),

  CHECK_CONFIG_NET_STATUS({ world, fields }) {
    const isDone = networkSetups(world).isDone(fields.setNetworkTaskId);
    if (isDone === undefined) {
      return TIMEOUT_OR_NOTEXIST;
    }
    return isDone ? SUCCESS : INIT;
  },

  SAVE_LOCK_KEY_INFO(request) {
    const { lockSn, remoteUnlockKeyLabel, remoteUnlockPubKey, totp, aesCiphertext, sign } =
      request.fields;
    const keys = [remoteUnlockKeyLabel, remoteUnlockPubKey, totp, aesCiphertext];
    verifyUserSignature(request, sign, [request.session.id, lockSn, ...keys]);
    const saved = savedKeys(request.world);
    if (saved.has(lockSn)) {
      throw new ServiceError('ERR_HTTP_SERVER_DATA_EXIST');
    }
    saved.set(lockSn, { remoteUnlockKeyLabel, aesCiphertext, permissions: new Map() });
  },

  SAVE_LOCK_USER_AUTH_INFO(request) {
    const { lockSn, remoteUnlockKeyLabel, toUid, licToken, totp, role, sign } = request.fields;
    const signedFields = [remoteUnlockKeyLabel, toUid, licToken, totp, role];
    verifyUserSignature(request, sign, [request.session.id, lockSn, ...signedFields]);
    const { world, account } = request;
    const lock = d1Locks(world).get(lockSn);
    const saved = savedKeys(world).get(lockSn);
    if (!lock || saved?.remoteUnlockKeyLabel !== remoteUnlockKeyLabel) {
      throw new ServiceError('ERROR_HTTP_USER_NOT_AUTH', 'The lock has other keys');
    }
    const user = accounts(world).requireById(toUid);
    // The app saves the owner's own permission first, when the account doesn't have the lock yet.
    if (user !== account && !account.hasDevice(lockSn)) {
      throw new ServiceError('ERROR_HTTP_USER_NOT_AUTH');
    }
    saved.permissions.set(user, { licToken, totp, role });
    if (!user.hasDevice(lockSn)) {
      user.addDevices(lock);
    }
  },
});
