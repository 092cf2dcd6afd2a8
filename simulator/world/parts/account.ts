import type { UserRecord } from '@orsel/cloud/api/answers/account';
import type { Account } from '../../cloud/accounts/Account';
import { accounts } from '../../cloud/accounts/Accounts';
import { enrolKey } from '../../cloud/accounts/enrolKey';
import { signIn as openSession } from '../../cloud/accounts/signIn';
import { newKeyPair } from '../../keys/cipher';
import { keyService } from '../../keys/KeyService';
import type { World } from '../World';
import { worldPart } from '../WorldPart';

interface AccountOptions {
  readonly countryCode?: string;
  readonly nickName?: string;
  /**
   * Where the person's key is: none yet (as before the first sign-in), on this phone, only on a
   * former phone, or made by the key service and guarded by an agent password.
   */
  readonly key?: 'none' | 'here' | 'elsewhere' | 'agent';
  /** With "here": the phone's own key serves locks too, as it did with older versions of the app. */
  readonly ownKey?: boolean;
}

declare module '../World' {
  interface World {
    /** Somebody who has an account. */
    account(phoneNumber: string, options?: AccountOptions): Account;
    /** What the app holds of a user who has signed in on this phone. */
    signIn(account: Account): UserRecord;
  }
}

function giveKey(world: World, account: Account, place: AccountOptions['key'], ownKey = false) {
  const service = keyService(world);
  if (place === 'agent') {
    account.userKey = service.createUserKey(account.owner, 'agent-password');
  }
  if (place !== 'here' && place !== 'elsewhere') {
    return;
  }
  const { phone } = world;
  const key = service.createUserKey(account.owner);
  const enrolment = {
    os: phone.facts.os,
    deviceId: phone.deviceId,
    publicKey: newKeyPair().publicKey,
    connectType: 1,
    cipherTextKey: service.backUp(key),
  };
  const certificate = enrolKey(account, key, enrolment);
  if (place !== 'here') {
    return;
  }
  phone.keys.hold(key, certificate);
  if (ownKey) {
    const { publicKey } = phone.keys.key(0);
    phone.keys.ownCertificate = enrolKey(account, key, { ...enrolment, publicKey, connectType: 0 });
  }
}

export const account = worldPart(
  'account',
  (world) =>
    (phoneNumber, { countryCode = '86', nickName = '', key, ownKey } = {}) => {
      const person = accounts(world).findOrCreate(countryCode, phoneNumber);
      person.newUser = false;
      person.nickName = nickName;
      giveKey(world, person, key, ownKey);
      return person;
    },
);

export const signIn = worldPart('signIn', (world) => (person) => {
  if (!person.userKey) {
    giveKey(world, person, 'here');
  }
  return { ...openSession(world, person, world.phone), countryCode: person.countryCode };
});
