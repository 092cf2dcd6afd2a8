import { OrselAPI } from '@orsel/cloud/api/OrselAPI';
import { featuresProfile } from '@orsel/foundation/constants/featuresProfile';
import { locks } from '@orsel/foundation/constants/locks';
import { Config } from '@orsel/foundation/session/Config';
import { md5Hex } from '@orsel/foundation/utils/md5Hex';
import { PeripheralBleService } from '@orsel/lockchannel/PeripheralBleService';
import { idsOf, type LockIds } from '../lockIds';
import { encryptVkmCommand } from './vkm';

// A key or a user is switched off and on by an order for the lock, which the cloud keeps until the
// lock asks for it. Until then whoever gave the order can take it back.

const { UserManageNormal } = featuresProfile.FEATURES_PROFILE.Local.UserManage;
const { DEFAULT } = locks.USE_LOCAL_KEY_TYPE;

/** The entry "UserManage" of a lock's features. */
export interface UserManageEntry {
  readonly Local?: string;
}

export type SuspensionArgs = readonly [
  /** The lock's management password. */
  password: string,
  lockSn: string,
  /** The id of the key, or the name of the user on the lock. */
  subject: string,
  keyType?: number,
  entry?: UserManageEntry,
];

/** Who gave the order. */
interface Ordered {
  operatorId: string;
}

export async function enableOrDisableKey(
  change: 'ENABLE_KEY' | 'DISABLE_KEY',
  [password, lockSn, keySn, keyType = DEFAULT, entry]: SuspensionArgs,
): Promise<Ordered> {
  const isPlain = acceptsUnencrypted(entry);
  const order = { password: md5Hex(password), lockId: lockSn, keyId: keySn };
  const text = await withHandler(order, keyType);
  await (isPlain
    ? OrselAPI[change](await signed(text, keyType))
    : OrselAPI[`${change}_J2R`]({ data: await encryptVkmCommand(lockSn, text), lockSn, keySn }));
  return { operatorId: Config.getInstance().getUserId() };
}

export async function enableOrDisableLockUser(
  change: 'ENABLE_LOCK_USER' | 'DISABLE_LOCK_USER',
  [password, lockSn, lockUserName, keyType = DEFAULT, entry]: SuspensionArgs,
): Promise<Ordered> {
  const isPlain = acceptsUnencrypted(entry);
  const order = { password: md5Hex(password), lockId: lockSn, user: lockUserName };
  const text = await withHandler(order, keyType);
  await (isPlain
    ? OrselAPI[change](await signed(text, keyType))
    : OrselAPI[`${change}_J2R`]({
        data: await encryptVkmCommand(lockSn, text),
        lockSn,
        lockUserName,
      }));
  return { operatorId: Config.getInstance().getUserId() };
}

/** Older locks take a signed order; newer ones only what is enciphered for them. */
function acceptsUnencrypted(entry: UserManageEntry | undefined): boolean {
  if (!entry) {
    throw new Error("The lock's users can't be managed from afar");
  }
  return entry.Local === UserManageNormal;
}

/** The fields stand in the order in which the lock reads them, and the phone's own id comes last. */
async function withHandler(order: object, keyType: number): Promise<string> {
  const handler = await PeripheralBleService.getInstance().getCertId(keyType, false);
  return JSON.stringify({ ...order, handler });
}

async function signed(text: string, keyType: number) {
  const channel = PeripheralBleService.getInstance();
  return {
    data: await channel.base64GBKEncode(text),
    sign: await channel.signDataBase64String(text, false, keyType),
  };
}

export const undoRemoteKeyHandle = (card: LockIds, keySn: string) =>
  OrselAPI.UNDO_REMOTE_KEY_HANDLE({ ...idsOf(card), keySn });

export const undoRemoteLockUserHandle = (card: LockIds, userName: string) =>
  OrselAPI.UNDO_REMOTE_LOCK_USER_HANDLE({ ...idsOf(card), userName });
