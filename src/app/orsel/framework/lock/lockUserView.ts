import type { LockUserRow } from '@orsel/cloud/api/responses/locks';
import { Config } from '@orsel/foundation/session/Config';
import { charsetUtil } from '@orsel/foundation/utils/charsetUtil';
import { hexUtils } from '@orsel/foundation/utils/hexUtils';
import { strings } from '@orsel/i18n/strings';
import { isOperationPending, type SuspensionState, suspensionState } from './suspensionState';

export interface LockUserView {
  readonly title: string;
  /** The name stored on the lock, if `title` is a different one. */
  readonly nameOnLock: string | undefined;
  readonly avatar: string;
  readonly state: SuspensionState | 'renaming';
}

/** Returns what lists and screens show for a user of a Tolvin or General lock. */
export function lockUserView(row: LockUserRow): LockUserView {
  const { currentUser, userName, displayName, portrait } = row;
  const newName = pendingName(row);
  const nameInApp = currentUser ? strings('lockUserListPage.meTitle') : newName || displayName;
  return {
    title: nameInApp || userName,
    nameOnLock: nameInApp ? userName : undefined,
    avatar: currentUser ? Config.getInstance().getAvatar() : portrait,
    state: newName === undefined ? suspensionState(row) : 'renaming',
  };
}

/** Returns the user's new name if the lock hasn't received it yet. */
export function pendingName({
  modNicknameStatus,
  modNickname = '',
}: Pick<LockUserRow, 'modNicknameStatus' | 'modNickname'>): string | undefined {
  return Number(modNicknameStatus) === 1
    ? hexUtils.bytesToStringGBK(hexUtils.hex2Bytes(modNickname) ?? [])
    : undefined;
}

/** Returns the row as the cloud will return it after accepting the new name. */
export const withPendingName = <Row extends object>(row: Row, name: string): Row => ({
  ...row,
  modNicknameStatus: 1,
  modNickname: hexUtils.bytes2HexString(charsetUtil.UTF16StrToGBKArray(name)),
});

export const hasPendingUserChange = (row: LockUserRow): boolean =>
  isOperationPending(row) || pendingName(row) !== undefined;

/** Name that the cloud gives to the built-in user of each lock. */
const DEFAULT_USER = '默认用户';

/** True for the lock's built-in user. */
export const isDefaultUser = ({ userName }: Pick<LockUserRow, 'userName'>) =>
  userName === DEFAULT_USER;
