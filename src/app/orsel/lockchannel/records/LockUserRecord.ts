import { observable } from 'mobx';
import { hasBit, packBits } from '../protocol/fields';
import { PayloadReader } from '../protocol/PayloadReader';
import { nameBytes } from '../protocol/userOrKeyName';
import type { LockKeyRecord } from './LockKeyRecord';

export const USER_RECORD_LENGTH = 23;

/** A user of the lock. Several screens share this record and change it. */
export class LockUserRecord {
  /** 0 is the default user of the lock. */
  @observable accessor lockUserId = 0;
  @observable accessor userRole = 0;
  /** The next five fields are bits of this byte. */
  @observable accessor authFlag = 0;
  @observable accessor admin = false;
  /** Not used by the app. */
  @observable accessor timered = false;
  /** Suspended. */
  @observable accessor forbidden = false;
  /** Despite its name, true if the lock uploads this user's log entries. */
  @observable accessor logDisable = false;
  /** True if the user has a password. */
  @observable accessor pwdEnable = false;
  @observable accessor userName = '';
  @observable accessor ekeyCount = 0;
  @observable accessor phoneCount = 0;
  @observable accessor cardCount = 0;
  @observable accessor fingerCount = 0;
  /** Keys that the lock has listed so far, by their `listClass` in `keyKinds`. */
  readonly keys = observable.map<number, readonly LockKeyRecord[]>([], { deep: false });
  /** The record as the lock sent it. */
  lockUserData: Uint8Array = new Uint8Array(USER_RECORD_LENGTH);

  get id(): number {
    return this.lockUserId;
  }

  /** The part of `lockUserData` that an edit command can change, without the key counts. */
  get editableBytes(): Uint8Array {
    return this.lockUserData.slice(0, 19);
  }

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
    /** Emitted after a lock user was created as the new owner of an existing key. */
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
  // The lock expects the ID of a new user twice.
  return [lockUserId, lockUserId, flags, ...nameBytes(userName)];
}

/** Payload of the edit command. Omitted fields keep their value. */
export function userEditBytes(
  user: LockUserRecord,
  { authFlag = user.authFlag, name }: { authFlag?: number; name?: string },
): number[] {
  return [
    user.lockUserId,
    user.userRole,
    authFlag,
    ...(name ? nameBytes(name) : currentNameBytes(user)),
  ];
}

/**
 * Uses the bytes from the lock, because the lock may truncate long names differently than `nameBytes`. A user
 * that the app has just created has no such bytes yet.
 */
function currentNameBytes({ userName, lockUserData }: LockUserRecord): Iterable<number> {
  const field = lockUserData.slice(3, 19);
  return new PayloadReader(field).name() === userName ? field : nameBytes(userName);
}
