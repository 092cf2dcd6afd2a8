import type { UnlockModes } from '@orsel/lockchannel/dataBLE';
import type { LockUserRecord } from '@orsel/lockchannel/records/LockUserRecord';

type UserWithKeys = Pick<
  LockUserRecord,
  'forbidden' | 'pwdEnable' | 'fingerCount' | 'cardCount' | 'phoneCount'
>;

/** The modes that have a switch in the app. */
type UnlockModeFlags = Omit<UnlockModes, 'backPhoneEnable'>;

const canOpenWith = (modes: UnlockModeFlags) => (user: UserWithKeys) =>
  !user.forbidden &&
  ((modes.openUserPwd && user.pwdEnable) ||
    (modes.fingerEnable && user.fingerCount > 0) ||
    (modes.cardEnable && user.cardCount > 0) ||
    (modes.phoneEnable && user.phoneCount > 0));

/** Returns an error message if the change turns off all modes, or if no user could open the door any more. */
export function validateUnlockModes(
  currentModes: UnlockModeFlags,
  newModes: UnlockModeFlags,
  users: readonly UserWithKeys[],
): string | undefined {
  if (
    !(newModes.openUserPwd || newModes.fingerEnable || newModes.cardEnable || newModes.phoneEnable)
  ) {
    return '请保留一种开锁方式';
  }
  return users.some(canOpenWith(currentModes)) && !users.some(canOpenWith(newModes))
    ? '关闭后将没有用户能够开锁，请先为用户添加其他开锁方式'
    : undefined;
}
