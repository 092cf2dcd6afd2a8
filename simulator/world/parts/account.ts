import type { UserRecord } from '@orsel/cloud/api/responses/account';
import type { Account } from '../../cloud/accounts/Account';
import { accounts } from '../../cloud/accounts/Accounts';
import { addCertificate, enrolKey } from '../../cloud/accounts/enrolKey';
import { signIn as openSession } from '../../cloud/accounts/signIn';
import { issueCertificate } from '../../keys/certificate';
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
  /** The phone has a key of its own too, from an older version of the app. */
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

/** As the app does at a sign-in, and whenever it starts. */
const bindPhone = ({ phone }: World, { userId }: Account) =>
  phone.keys.bind(String(userId), phone.deviceId, null);

function giveKey(world: World, account: Account, place: AccountOptions['key']) {
  const service = keyService(world);
  if (place === 'agent') {
    account.userKey = service.createUserKey(account.fullPhoneNumber, 'agent-password');
  }
  if (place !== 'here' && place !== 'elsewhere') {
    return;
  }
  const { phone } = world;
  const key = service.createUserKey(account.fullPhoneNumber);
  const enrolment = {
    os: phone.facts.os,
    deviceId: phone.deviceId,
    publicKey: newKeyPair().publicKey,
    connectType: 1,
    cipherTextKey: service.backUp(key),
  };
  const certificate = enrolKey(account, key, enrolment);
  if (place === 'here') {
    phone.keys.storeKeyAndCertificate(key, certificate);
    bindPhone(world, account);
  }
}

function giveOwnKey({ phone: { keys, facts, deviceId } }: World, account: Account) {
  const { publicKey } = keys.ensureOwnKey();
  const certificate = keys.ownCertificate ?? issueCertificate(facts.os, publicKey);
  keys.ownCertificate = certificate;
  const about = { deviceId, publicKey, connectType: 0, keyLabel: '', cipherTextKey: '' };
  addCertificate(account, { ...certificate, ...about });
}

export const account = worldPart(
  'account',
  (world) =>
    (phoneNumber, { countryCode = '86', nickName = '', key, ownKey } = {}) => {
      const person = accounts(world).findOrCreate(countryCode, phoneNumber);
      person.newUser = false;
      person.nickName = nickName;
      giveKey(world, person, key);
      if (ownKey) {
        giveOwnKey(world, person);
      }
      return person;
    },
);

export const signIn = worldPart('signIn', (world) => (person) => {
  if (!person.userKey) {
    giveKey(world, person, 'here');
  }
  bindPhone(world, person);
  return { ...openSession(world, person, world.phone), countryCode: person.countryCode };
});
