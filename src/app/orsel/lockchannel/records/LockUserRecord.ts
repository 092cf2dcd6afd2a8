import { observable } from 'mobx';
import { hasBit, packBits } from '../protocol/fields';
import { nameBytes } from '../protocol/lockName';
import { PayloadReader } from '../protocol/PayloadReader';
import type { LockKeyRecord } from './LockKeyRecord';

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
  /** What the lock has listed so far, by the class of the keys. */
  readonly keys = observable.map<number, readonly LockKeyRecord[]>([], { deep: false });
  /** As the lock sent it. */
  lockUserData: Uint8Array = new Uint8Array(USER_RECORD_LENGTH);

  get id(): number {
    return this.lockUserId;
  }

  /** What an edit can change of `lockUserData`. The numbers of keys behind it change by themselves. */
  get editable(): Uint8Array {
    return this.lockUserData.slice(0, 19);
  }

  /** The lock tells of this user, perhaps not for the first time. */
  update({ lockUserData }: Pick<LockUserRecord, 'lockUserData'>): this {
    this.lockUserData = lockUserData;
    const data = new PayloadReader(lockUserData);
    this.lockUserId = data.u8();
    this.userRole = data.u8();
    this.authFlag = data.u8();
    this.admin = hasBit(this.authFlag, 0);
    this.timered = hasBit(this.authFlag, 1);
    this.forbidden = hasBit(this.authFlag, 2);
    this.logDisable = !hasBit(this.authFlag, 3);
    this.pwdEnable = hasBit(this.authFlag, 4);
    this.userName = data.name();
    this.ekeyCount = data.u8();
    this.phoneCount = data.u8();
    this.cardCount = data.u8();
    this.fingerCount = data.u8();
    return this;
  }
}

declare module '@orsel/foundation/events/EventPayloads' {
  interface EventPayloads {
    /** The lock has a new user, who was made for a key that is another's so far. */
    onAddUserSuccess: LockUserRecord;
  }
}

export const readLockUser = (record: PayloadReader) =>
  new LockUserRecord().update({ lockUserData: record.readBytes(USER_RECORD_LENGTH) });

export type NewLockUser = Pick<
  LockUserRecord,
  'lockUserId' | 'admin' | 'timered' | 'forbidden' | 'logDisable' | 'pwdEnable' | 'userName'
>;

export function newUserBytes(user: NewLockUser): number[] {
  const { lockUserId, admin, timered, forbidden, logDisable, pwdEnable, userName } = user;
  const flags = packBits(admin, timered, forbidden, !logDisable, pwdEnable);
  return [lockUserId, lockUserId, flags, ...nameBytes(userName)];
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
