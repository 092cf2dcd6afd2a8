import type { UnlockModes } from '@orsel/lockchannel/dataBLE';
import type { LockUserRecord } from '@orsel/lockchannel/records/LockUserRecord';

type Credentials = Pick<
  LockUserRecord,
  'forbidden' | 'pwdEnable' | 'fingerCount' | 'cardCount' | 'phoneCount'
>;

type UnlockModeFlags = Omit<UnlockModes, 'backPhoneEnable'>;

const canOpenWith = (modes: UnlockModeFlags) => (user: Credentials) =>
  !user.forbidden &&
  ((modes.openUserPwd && user.pwdEnable) ||
    (modes.fingerEnable && user.fingerCount > 0) ||
    (modes.cardEnable && user.cardCount > 0) ||
    (modes.phoneEnable && user.phoneCount > 0));

/**
 * Why the way in can't be changed like this; nothing when it can. A lock to which nobody has a key yet
 * locks nobody out.
 */
export function validateUnlockModes(
  present: UnlockModeFlags,
  wanted: UnlockModeFlags,
  users: readonly Credentials[],
): string | undefined {
  if (!(wanted.openUserPwd || wanted.fingerEnable || wanted.cardEnable || wanted.phoneEnable)) {
    return '请保留一种开锁方式';
  }
  return users.some(canOpenWith(present)) && !users.some(canOpenWith(wanted))
    ? '关闭后将没有用户能够开锁，请先为用户添加其他开锁方式'
    : undefined;
}
