import { observable } from 'mobx';
import { bits, hasBit, nameBytes } from '../protocol/fields';
import { PayloadReader } from '../protocol/PayloadReader';

export const USER_RECORD_LENGTH = 23;

/** Somebody who may open the lock. The screens of one user share this record and change it. */
export class LockUserRecord {
  /** 0 is the lock's own default user. */
  @observable accessor lockUserId = 0;
  @observable accessor userRole = 0;
  /** The byte from which the next five are read. */
  @observable accessor authFlag = 0;
  @observable accessor admin = false;
  @observable accessor timered = false;
  /** Suspended. */
  @observable accessor forbidden = false;
  /** In spite of its name: the lock uploads what this user does. */
  @observable accessor logDisable = false;
  @observable accessor pwdEnable = false;
  @observable accessor userName = '';
  @observable accessor ekeyCount = 0;
  @observable accessor phoneCount = 0;
  @observable accessor cardCount = 0;
  @observable accessor fingerCount = 0;
  /** As the lock sent it. */
  lockUserData: Uint8Array = new Uint8Array(USER_RECORD_LENGTH);
}

export function readLockUser(record: PayloadReader): LockUserRecord {
  const user = new LockUserRecord();
  user.lockUserData = record.take(USER_RECORD_LENGTH);
  const data = new PayloadReader(user.lockUserData);
  user.lockUserId = data.u8();
  user.userRole = data.u8();
  user.authFlag = data.u8();
  user.admin = hasBit(user.authFlag, 0);
  user.timered = hasBit(user.authFlag, 1);
  user.forbidden = hasBit(user.authFlag, 2);
  user.logDisable = !hasBit(user.authFlag, 3);
  user.pwdEnable = hasBit(user.authFlag, 4);
  user.userName = data.name();
  user.ekeyCount = data.u8();
  user.phoneCount = data.u8();
  user.cardCount = data.u8();
  user.fingerCount = data.u8();
  return user;
}

export type NewLockUser = Pick<
  LockUserRecord,
  'lockUserId' | 'admin' | 'timered' | 'forbidden' | 'logDisable' | 'pwdEnable' | 'userName'
>;

/** The lock takes one byte less for the name of a new user. */
export function newUserBytes(user: NewLockUser): number[] {
  const { lockUserId, admin, timered, forbidden, logDisable, pwdEnable, userName } = user;
  const flags = bits(admin, timered, forbidden, !logDisable, pwdEnable);
  return [lockUserId, lockUserId, flags, ...nameBytes(userName, 15)];
}

/** What is to change is given; the rest stays as the lock has it. */
export function userEditBytes(
  user: LockUserRecord,
  { authFlag = user.authFlag, name }: { authFlag?: number; name?: string },
): number[] {
  return [
    user.lockUserId,
    user.userRole,
    authFlag,
    ...(name ? nameBytes(name) : presentName(user)),
  ];
}

/** The very bytes of the lock, unless the user has been renamed since: it may cut names its own way. */
function presentName({ userName, lockUserData }: LockUserRecord): Iterable<number> {
  const field = lockUserData.slice(3, 19);
  return new PayloadReader(field).name() === userName ? field : nameBytes(userName);
}
