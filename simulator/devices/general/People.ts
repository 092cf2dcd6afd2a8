import { createHash, randomBytes } from 'node:crypto';
import type { Account } from '../../cloud/accounts/Account';
import { ServiceError } from '../../ServiceError';
import { decodeName } from '../lock/fields';
import type { Lock } from '../lock/Lock';
import { createLockUser, flags, type LockUser } from '../lock/usersAndKeys';

/** Somebody's phone, by which they are a user of the lock. */
export interface PairedPhone {
  readonly account: Account;
  readonly user: LockUser;
  /** 20 bytes that only the lock and this account know. */
  readonly secret: Buffer;
  /** The same under the account's key, when the app that added the phone has put it there. */
  readonly sealed?: string;
}

export const hashPassword = (password: string) => createHash('md5').update(password).digest('hex');

/** Who uses a General lock from afar, and with which passwords. */
export class People {
  private phones: readonly PairedPhone[] = [];
  /** Those that were set from afar: the lock never learns the passwords themselves. */
  private readonly digests = new Map<LockUser, string>();
  /** Names that the lock has not taken over yet, as they travel. */
  readonly pendingNames = new Map<LockUser, string>();

  constructor(private readonly lock: Lock) {}

  /** Somebody who has had the lock since before this world began goes by name, or as they come. */
  getPhone(account: Account): PairedPhone {
    const known = this.phones.find((phone) => phone.account === account);
    if (known) {
      return known;
    }
    const { users } = this.lock;
    const user =
      users.find(({ id, name }) => id !== 0 && decodeName(name) === account.nickName) ??
      users.find((one) => one.id !== 0 && !this.phones.some((phone) => phone.user === one)) ??
      this.addUser(account.nickName);
    return this.addPhone(account, user, randomBytes(20));
  }

  find(userId: number | string): PairedPhone | undefined {
    return this.phones.find(({ account }) => account.userId === Number(userId));
  }

  addUser(name: string): LockUser {
    const { users } = this.lock;
    const user = createLockUser(Math.max(...users.map(({ id }) => id)) + 1, name);
    this.lock.users = [...users, user];
    return user;
  }

  addPhone(account: Account, user: LockUser, secret: Buffer, sealed?: string): PairedPhone {
    // Who comes first administers the lock.
    if (this.phones.length === 0) {
      user.flags |= flags.admin;
    }
    const phone = { account, user, secret, sealed };
    this.phones = [...this.phones, phone];
    return phone;
  }

  removePhone(phone: PairedPhone) {
    this.phones = this.phones.filter((one) => one !== phone);
  }

  isAdministrator(account: Account): boolean {
    return !!(this.getPhone(account).user.flags & flags.admin);
  }

  requireUser(id: number | string): LockUser {
    const user = this.lock.findUser(Number(id));
    if (!user) {
      throw new ServiceError('ERROR_SYSTEM_ERROR', `The lock has no user ${id}`);
    }
    return user;
  }

  /** What the app's list of users has beside what every lock tells. */
  row(user: LockUser, account: Account) {
    const own = this.getPhone(account);
    const phone = own.user === user ? own : this.phones.find((one) => one.user === user);
    return {
      phoneNumber: phone?.account.phoneNumber ?? '',
      countryCode: phone?.account.countryCode,
      userId: phone?.account.userId ?? 0,
      currentUser: phone === own,
      ...this.renaming(user),
    };
  }

  detail(user: LockUser) {
    return { passwordEnabled: this.getPasswordHash(user) ? 1 : 0, ...this.renaming(user) };
  }

  private renaming(user: LockUser) {
    const modNickname = this.pendingNames.get(user);
    return { modNicknameStatus: modNickname ? 1 : 0, modNickname };
  }

  // Passwords, by their MD5 in hex

  getPasswordHash(user: LockUser): string | undefined {
    return this.digests.get(user) ?? (user.password && hashPassword(user.password));
  }

  setPassword(user: LockUser, password: string | undefined) {
    user.password = undefined;
    if (password) {
      this.digests.set(user, password);
    } else {
      this.digests.delete(user);
    }
  }

  /** What the temporary passwords of each phone are made from. */
  get tempPasswordSecrets(): readonly (readonly unknown[])[] {
    return this.phones.map(({ user, secret }) => [
      this.lock.serial,
      this.getPasswordHash(user) ?? '',
      user.id,
      secret.toString('base64'),
    ]);
  }
}
