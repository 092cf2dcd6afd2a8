import type { LockUserRow } from '@orsel/cloud/api/responses/locks';
import { Config } from '@orsel/foundation/session/Config';
import { charsetUtil } from '@orsel/foundation/utils/charsetUtil';
import { hexUtils } from '@orsel/foundation/utils/hexUtils';
import { strings } from '@orsel/i18n/strings';
import { isOperationPending, type OperationState, operationState } from './operationState';

export interface LockUserView {
  readonly title: string;
  /** What the lock calls them, where the title comes from elsewhere. */
  readonly nameOnLock: string | undefined;
  readonly avatar: string;
  /** Beside what every user and key may be: the lock has not heard of their new name yet. */
  readonly state: OperationState | 'renaming';
}

/** How the lists and screens of a Tolvin or General lock show one of its users. */
export function lockUserView(row: LockUserRow): LockUserView {
  const { currentUser, userName, displayName, portrait } = row;
  const newName = pendingName(row);
  const otherName = currentUser ? strings('lockUserListPage.meTitle') : newName || displayName;
  return {
    title: otherName || userName,
    nameOnLock: otherName ? userName : undefined,
    avatar: currentUser ? Config.getInstance().getAvatar() : portrait,
    state: newName === undefined ? operationState(row) : 'renaming',
  };
}

/** The name that the lock will take over; undefined when there is none. */
export function pendingName({
  modNicknameStatus,
  modNickname = '',
}: Pick<LockUserRow, 'modNicknameStatus' | 'modNickname'>): string | undefined {
  return Number(modNicknameStatus) === 1
    ? hexUtils.bytesToStringGBK(hexUtils.hex2Bytes(modNickname) ?? [])
    : undefined;
}

/** How the row stands once the cloud has taken a new name for the lock. */
export const withPendingName = <Row extends object>(row: Row, name: string): Row => ({
  ...row,
  modNicknameStatus: 1,
  modNickname: hexUtils.bytes2HexString(charsetUtil.UTF16StrToGBKArray(name)),
});

/** The lock has still to hear of something about them. */
export const hasPendingUserChange = (row: LockUserRow): boolean =>
  isOperationPending(row) || pendingName(row) !== undefined;

/** By it the cloud calls the user that every lock has by itself. */
const DEFAULT_USER = '默认用户';

export const isDefaultUser = ({ userName }: Pick<LockUserRow, 'userName'>) =>
  userName === DEFAULT_USER;
