import { createHash, randomBytes } from 'node:crypto';
import type { Account } from '../../cloud/accounts/Account';
import { ServiceError } from '../../ServiceError';
import { decodeName } from '../lock/fields';
import type { Lock } from '../lock/Lock';
import { createLockUser, flagBits, type LockUser } from '../lock/usersAndKeys';

/** An account whose phone is linked to a user of the lock. */
export interface PairedPhone {
  readonly account: Account;
  readonly user: LockUser;
  /** 20 bytes that only the lock and this account know. */
  readonly secret: Buffer;
  /** `secret`, encrypted with the account's key. Undefined if the app hasn't uploaded it. */
  readonly encryptedSecret?: string;
}

export const hashPassword = (password: string) => createHash('md5').update(password).digest('hex');

/** The accounts that use a General lock remotely, and the users' passwords. */
export class People {
  private phones: readonly PairedPhone[] = [];
  /** MD5 hashes of the passwords that were set remotely. The lock never gets the passwords themselves. */
  private readonly passwordHashes = new Map<LockUser, string>();
  /** New names that the lock hasn't fetched yet, as hex of their GBK bytes. */
  readonly pendingNames = new Map<LockUser, string>();

  constructor(private readonly lock: Lock) {}

  /**
   * Returns the account's phone. An account of the sample home isn't linked to a user at first: the first call
   * links it to the user of the same name, or to the next free user.
   */
  findOrAddPhone(account: Account): PairedPhone {
    const existing = this.phones.find((phone) => phone.account === account);
    if (existing) {
      return existing;
    }
    const { users } = this.lock;
    // User 0 is the lock's default user and never gets a phone.
    const user =
      users.find(({ id, name }) => id !== 0 && decodeName(name) === account.nickName) ??
      users.find((one) => one.id !== 0 && !this.phones.some((phone) => phone.user === one)) ??
      this.addUser(account.nickName);
    return this.addPhone(account, user, randomBytes(20));
  }

  findPhoneByAccountId(accountId: number | string): PairedPhone | undefined {
    return this.phones.find(({ account }) => account.userId === Number(accountId));
  }

  addUser(name: string): LockUser {
    const { users } = this.lock;
    const user = createLockUser(Math.max(...users.map(({ id }) => id)) + 1, name);
    this.lock.users = [...users, user];
    return user;
  }

  addPhone(
    account: Account,
    user: LockUser,
    secret: Buffer,
    encryptedSecret?: string,
  ): PairedPhone {
    // The first phone belongs to the administrator.
    if (this.phones.length === 0) {
      user.flags |= flagBits.admin;
    }
    const phone = { account, user, secret, encryptedSecret };
    this.phones = [...this.phones, phone];
    return phone;
  }

  removePhone(phone: PairedPhone) {
    this.phones = this.phones.filter((one) => one !== phone);
  }

  isAdministrator(account: Account): boolean {
    return !!(this.findOrAddPhone(account).user.flags & flagBits.admin);
  }

  requireUser(id: number | string): LockUser {
    const user = this.lock.findUser(Number(id));
    if (!user) {
      throw new ServiceError('ERROR_SYSTEM_ERROR', `The lock has no user ${id}`);
    }
    return user;
  }

  getUserListFields(user: LockUser, account: Account) {
    const own = this.findOrAddPhone(account);
    const phone = own.user === user ? own : this.phones.find((one) => one.user === user);
    return {
      phoneNumber: phone?.account.phoneNumber ?? '',
      countryCode: phone?.account.countryCode,
      userId: phone?.account.userId ?? 0,
      currentUser: phone === own,
      ...this.getPendingNameFields(user),
    };
  }

  getUserDetailFields(user: LockUser) {
    return {
      passwordEnabled: this.getPasswordHash(user) ? 1 : 0,
      ...this.getPendingNameFields(user),
    };
  }

  private getPendingNameFields(user: LockUser) {
    const modNickname = this.pendingNames.get(user);
    return { modNicknameStatus: modNickname ? 1 : 0, modNickname };
  }

  getPasswordHash(user: LockUser): string | undefined {
    return this.passwordHashes.get(user) ?? (user.password && hashPassword(user.password));
  }

  /** Deletes the password if `hash` is undefined. */
  setPassword(user: LockUser, hash: string | undefined) {
    // Otherwise `getPasswordHash` would still find a deleted password.
    user.password = undefined;
    if (hash) {
      this.passwordHashes.set(user, hash);
    } else {
      this.passwordHashes.delete(user);
    }
  }

  /** The values from which each phone generates temporary passwords. */
  get tempPasswordSecrets(): readonly (readonly unknown[])[] {
    return this.phones.map(({ user, secret }) => [
      this.lock.serial,
      this.getPasswordHash(user) ?? '',
      user.id,
      secret.toString('base64'),
    ]);
  }
}
