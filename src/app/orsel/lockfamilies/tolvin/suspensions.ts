import { OrselAPI } from '@orsel/cloud/api/OrselAPI';
import { featuresProfile } from '@orsel/foundation/constants/featuresProfile';
import { locks } from '@orsel/foundation/constants/locks';
import { Config } from '@orsel/foundation/session/Config';
import { md5Hex } from '@orsel/foundation/utils/md5Hex';
import { PeripheralBleService } from '@orsel/lockchannel/PeripheralBleService';
import { idsOf, type LockIds } from '../lockIds';
import { encryptVkmCommand } from './vkm';

// Suspends and resumes keys and users. Each command can be undone until the lock fetches it.

const { UserManageNormal } = featuresProfile.FEATURES_PROFILE.Local.UserManage;
const { DEFAULT } = locks.USE_LOCAL_KEY_TYPE;

/** The "UserManage" entry of a lock's features. */
export interface UserManageEntry {
  /** Protocol for remote commands. With "UserManageNormal", the lock accepts unencrypted ones. */
  readonly Local?: string;
}

export type SuspensionArgs = readonly [
  /** The lock's management password. */
  password: string,
  lockSn: string,
  /** ID of the key, or name of the user on the lock. */
  subject: string,
  keyType?: number,
  entry?: UserManageEntry,
];

interface SentCommand {
  operatorId: string;
}

export async function enableOrDisableKey(
  change: 'ENABLE_KEY' | 'DISABLE_KEY',
  [password, lockSn, keySn, keyType = DEFAULT, entry]: SuspensionArgs,
): Promise<SentCommand> {
  const isUnencrypted = acceptsUnencrypted(entry);
  const command = { password: md5Hex(password), lockId: lockSn, keyId: keySn };
  const text = await serializeWithPhoneId(command, keyType);
  await (isUnencrypted
    ? OrselAPI[change](await signCommand(text, keyType))
    : OrselAPI[`${change}_J2R`]({ data: await encryptVkmCommand(lockSn, text), lockSn, keySn }));
  return { operatorId: Config.getInstance().getUserId() };
}

export async function enableOrDisableLockUser(
  change: 'ENABLE_LOCK_USER' | 'DISABLE_LOCK_USER',
  [password, lockSn, lockUserName, keyType = DEFAULT, entry]: SuspensionArgs,
): Promise<SentCommand> {
  const isUnencrypted = acceptsUnencrypted(entry);
  const command = { password: md5Hex(password), lockId: lockSn, user: lockUserName };
  const text = await serializeWithPhoneId(command, keyType);
  await (isUnencrypted
    ? OrselAPI[change](await signCommand(text, keyType))
    : OrselAPI[`${change}_J2R`]({
        data: await encryptVkmCommand(lockSn, text),
        lockSn,
        lockUserName,
      }));
  return { operatorId: Config.getInstance().getUserId() };
}

function acceptsUnencrypted(entry: UserManageEntry | undefined): boolean {
  if (!entry) {
    throw new Error("The lock doesn't support managing users remotely");
  }
  return entry.Local === UserManageNormal;
}

/** The lock requires this order of fields, with the phone's certificate ID at the end. */
async function serializeWithPhoneId(command: object, keyType: number): Promise<string> {
  // `false`: the ID is for the cloud, not for a lock.
  const handler = await PeripheralBleService.getInstance().getCertId(keyType, false);
  return JSON.stringify({ ...command, handler });
}

async function signCommand(text: string, keyType: number) {
  const bleService = PeripheralBleService.getInstance();
  return {
    data: await bleService.base64GBKEncode(text),
    // `false`: the text isn't in Base64.
    sign: await bleService.signDataBase64String(text, false, keyType),
  };
}

/** Cancels a pending command that suspends or resumes a key. */
export const undoRemoteKeyHandle = (card: LockIds, keySn: string) =>
  OrselAPI.UNDO_REMOTE_KEY_HANDLE({ ...idsOf(card), keySn });

/** Cancels a pending command that suspends or resumes a user. */
export const undoRemoteLockUserHandle = (card: LockIds, userName: string) =>
  OrselAPI.UNDO_REMOTE_LOCK_USER_HANDLE({ ...idsOf(card), userName });
