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
   * Where the user's key is. `none`: the user has no key yet. `here`: on this phone. `elsewhere`: registered,
   * but not on this phone. `agent`: only in the key service, because the cloud created it for the user.
   */
  readonly key?: 'none' | 'here' | 'elsewhere' | 'agent';
  /** Also creates a key in the phone's own key store and registers it, as older versions of the app did. */
  readonly ownKey?: boolean;
}

declare module '../World' {
  interface World {
    /** Creates an account, or updates an existing one. */
    account(phoneNumber: string, options?: AccountOptions): Account;
    /** Signs the user in on this phone. Returns the record that the app then stores. */
    signIn(account: Account): UserRecord;
  }
}

/**
 * Binds the phone's key store to the user, as the app does after each sign-in and at every start. `null`: no
 * key has been restored.
 */
const bindPhone = ({ phone }: World, { userId }: Account) =>
  phone.keys.bindUser(String(userId), phone.deviceId, null);

function createKey(world: World, account: Account, location: AccountOptions['key']) {
  const service = keyService(world);
  if (location === 'agent') {
    account.userKey = service.createUserKey(account.fullPhoneNumber, 'agent-password');
  }
  if (location !== 'here' && location !== 'elsewhere') {
    return;
  }
  const { phone } = world;
  const key = service.createUserKey(account.fullPhoneNumber);
  const enrolment = {
    os: phone.properties.os,
    deviceId: phone.deviceId,
    // `connectType` 1 stands for the user's key in the key service. The phone's own key isn't used then, so
    // any `publicKey` will do.
    publicKey: newKeyPair().publicKey,
    connectType: 1,
    cipherTextKey: service.backUp(key),
  };
  const certificate = enrolKey(account, key, enrolment);
  if (location === 'here') {
    phone.keys.storeKeyAndCertificate(key, certificate);
    bindPhone(world, account);
  }
}

function createOwnKey({ phone: { keys, properties, deviceId } }: World, account: Account) {
  const { publicKey } = keys.ensureOwnKey();
  const certificate = keys.ownCertificate ?? issueCertificate(properties.os, publicKey);
  keys.ownCertificate = certificate;
  // `connectType` 0 stands for the phone's own key.
  const details = { deviceId, publicKey, connectType: 0, keyLabel: '', cipherTextKey: '' };
  addCertificate(account, { ...certificate, ...details });
}

export const account = worldPart(
  'account',
  (world) =>
    (phoneNumber, { countryCode = '86', nickName = '', key, ownKey } = {}) => {
      const account = accounts(world).findOrCreate(countryCode, phoneNumber);
      // Otherwise the cloud would treat the next sign-in as a registration.
      account.newUser = false;
      account.nickName = nickName;
      createKey(world, account, key);
      if (ownKey) {
        createOwnKey(world, account);
      }
      return account;
    },
);

export const signIn = worldPart('signIn', (world) => (account) => {
  if (!account.userKey) {
    createKey(world, account, 'here');
  }
  bindPhone(world, account);
  return { ...openSession(world, account, world.phone), countryCode: account.countryCode };
});
