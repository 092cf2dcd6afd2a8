import type { PhoneCert } from '@orsel/cloud/api/responses/account';
import type { UserKey as UserKeyRecord } from '@platform/native/PeripheralBleModule';
import { ServiceError } from '../ServiceError';
import { hasMatchingIds } from './certificate';
import { decrypt, type KeyPair, newKeyPair, sign } from './cipher';
import type { KeyService, UserKey } from './KeyService';

interface BoundUser {
  readonly userId: string;
  readonly deviceId: string;
}

/** The phone's key store: its own key pair, and which users' keys can be used on this phone. */
export class KeyStore {
  /** By hardware of the phone, without which locks can't trust them. */
  hasSecureHardware = true;
  /** The app has heard that they aren't, and goes on only if the user wants it to. */
  hasShownRisk = false;
  private session = '';
  private ownKey: KeyPair | undefined;
  private readonly usable = new Set<string>();
  private userKey: UserKey | undefined;
  /** An app that starts has to tell it anew. */
  private user: BoundUser | undefined;
  private certificate: PhoneCert | undefined;
  /** For the phone's own key. Phones have one only from older versions of the app. */
  ownCertificate: PhoneCert | undefined;

  constructor(private readonly service: KeyService) {}

  openSession(ticket: string): string {
    this.session = this.service.openSession(ticket);
    return this.session;
  }

  /** `restoredKey` is given by an app that has just restored one, and must be that one. */
  bind(userId: string, deviceId: string, restoredKey: string | null) {
    if (restoredKey && restoredKey !== this.userKey?.privateKey) {
      throw new ServiceError('INIT_ECC_KEY_PAIR_ERROR', 'This is not the key that was restored');
    }
    this.user = { userId, deviceId };
  }

  unbind() {
    this.user = undefined;
  }

  private expectUser(): BoundUser {
    if (!this.user) {
      throw new ServiceError('ERROR_BLE_ERROR', 'The key store has no user yet');
    }
    return this.user;
  }

  createUserKey(owner: string): UserKeyRecord {
    this.expectOwner(owner);
    return this.take(this.service.createUserKey(owner));
  }

  takeOver(ticket: string, password: string, label: string, owner: string): UserKeyRecord {
    const key = this.service.userKey(label);
    if (this.service.redeem(ticket) !== owner || key.owner !== owner) {
      throw new ServiceError('DA_ERROR_CLOUD_REQ_FAILED', "The key is another user's");
    }
    if (key.agentPassword !== password) {
      throw new ServiceError('DA_ERROR_CLOUD_REQ_FAILED', 'The agent password is wrong');
    }
    return this.take(key);
  }

  /** Whether the phone holds the user's key; from then on it is the one in use. */
  selectUserKey(label: string): boolean {
    this.service.ownerOf(this.session);
    if (!this.usable.has(label)) {
      return false;
    }
    this.userKey = this.service.userKey(label);
    return true;
  }

  newRestoreCode(owner: string): string {
    this.expectOwner(owner);
    return this.service.newRestoreCode(owner);
  }

  restore(code: string, backup: string): string {
    const key = this.service.restore(this.service.ownerOf(this.session), code, backup);
    this.take(key);
    return key.privateKey;
  }

  /** What the cloud needs to see before it issues a certificate for this phone's own key. */
  proveOwnKey(): string {
    const { deviceId, userId } = this.expectUser();
    return sign(Buffer.from(deviceId + userId), this.key(0));
  }

  saveCertificate(certificate: PhoneCert) {
    if (!hasMatchingIds(certificate)) {
      throw new ServiceError('INIT_ECC_KEY_PAIR_ERROR', 'The ids are not those of the certificate');
    }
    this.certificate = certificate;
  }

  /** Empty when the phone has no certificate for a key of this type. */
  certificateId(keyType: number): string {
    const certificate = keyType === 1 ? this.certificate : this.ownCertificate;
    if (!certificate) {
      return '';
    }
    this.expectUser();
    return certificate.uid;
  }

  sign(data: Buffer, keyType: number): string {
    this.expectUser();
    return sign(data, this.key(keyType));
  }

  /** 0: the phone's own. 1: the user's, in the key service. */
  private key(keyType: number): KeyPair {
    const key = keyType === 0 ? this.ownKey : this.userKey;
    if (!key) {
      throw new ServiceError('INIT_ECC_KEY_PAIR_ERROR', 'The phone does not hold this key');
    }
    return key;
  }

  /** The phone has one from then on. */
  ensureOwnKey(): KeyPair {
    this.ownKey ??= newKeyPair();
    return this.ownKey;
  }

  decrypt(cipherText: string): string {
    return decrypt(cipherText, this.key(1)).toString('utf8');
  }

  /** As after a sign-in on this phone. */
  storeKeyAndCertificate(key: UserKey, certificate: PhoneCert) {
    this.take(key);
    this.certificate = certificate;
  }

  /** As on a new phone, or after somebody has removed the screen lock. */
  clear() {
    this.usable.clear();
    this.ownKey = undefined;
    this.userKey = undefined;
    this.certificate = undefined;
    this.ownCertificate = undefined;
  }

  private take(key: UserKey): UserKeyRecord {
    const { publicKey: pubKey } = this.ensureOwnKey();
    this.usable.add(key.label);
    this.userKey = key;
    return {
      pubKey,
      userKeyLabel: key.label,
      cipherTextKey: this.service.backUp(key),
      sm2PubKey: key.publicKey,
    };
  }

  private expectOwner(owner: string) {
    if (this.service.ownerOf(this.session) !== owner) {
      throw new ServiceError('DA_ERROR_CLOUD_REQ_FAILED', `The session is not one of "${owner}"`);
    }
  }
}
