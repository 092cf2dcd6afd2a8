/*
 * Holds a world's accounts and finds them by scanning the whole set. The lookups read the live
 * account objects, so a changed phone number, key or certificate counts at once, and there is no
 * index to keep in step. New accounts enter only through `findOrCreate`, which keeps a country
 * code and number from being registered twice.
 */
import { ServiceError } from '../../ServiceError';
import { perWorld } from '../../world/perWorld';
import { Account } from './Account';

export class Accounts {
  private readonly accounts = new Set<Account>();
  private lastUserId = 100_000;

  find(countryCode: string, phoneNumber: string): Account | undefined {
    return [...this.accounts].find(
      (account) => account.countryCode === countryCode && account.phoneNumber === phoneNumber,
    );
  }

  findByFullPhoneNumber(fullPhoneNumber: string): Account | undefined {
    return [...this.accounts].find((account) => account.fullPhoneNumber === fullPhoneNumber);
  }

  findByKey(keyLabel: string): Account | undefined {
    return [...this.accounts].find((account) => account.userKey?.label === keyLabel);
  }

  /**
   * `Number` lets "100001" and 100001 find the same user. Text that isn't a number becomes NaN,
   * which equals no ID, so it throws too.
   */
  requireById(id: string | number): Account {
    const user = [...this.accounts].find(({ userId }) => userId === Number(id));
    if (!user) {
      throw new ServiceError('ERROR_SYSTEM_ERROR', `There is no user ${id}`);
    }
    return user;
  }

  findByDevice(serial: string): Account[] {
    return [...this.accounts].filter((account) => account.hasDevice(serial));
  }

  findByCertificate(id: string): Account | undefined {
    return [...this.accounts].find(({ certificates }) =>
      certificates.some(({ uid }) => uid === id),
    );
  }

  findOrCreate(countryCode: string, phoneNumber: string): Account {
    const existing = this.find(countryCode, phoneNumber);
    if (existing) {
      return existing;
    }
    // Only ever raised, so the first account gets 100001 and a removed user's ID isn't given out
    // again.
    this.lastUserId += 1;
    const account = new Account(this.lastUserId, countryCode, phoneNumber);
    this.accounts.add(account);
    return account;
  }

  remove(account: Account) {
    this.accounts.delete(account);
  }
}

export const accounts = perWorld(() => new Accounts());
