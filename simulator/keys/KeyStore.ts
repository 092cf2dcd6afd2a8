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

/**
 * The phone's key store. It contains the phone's own key pair and the users' keys that this phone can use.
 */
export class KeyStore {
  hasSecureHardware = true;
  hasReportedMissingHardware = false;
  private session = '';
  /** The phone's own key pair. Its key type is 0. */
  private ownKey: KeyPair | undefined;
  private readonly availableKeyLabels = new Set<string>();
  /** The selected user's key. Its key type is 1. */
  private userKey: UserKey | undefined;
  private user: BoundUser | undefined;
  /** The certificate for the use of `userKey` on this phone. It contains the public key of `ownKey`. */
  private userCertificate: PhoneCert | undefined;
  /** The certificate for `ownKey` without a user's key. Only older versions of the app created one. */
  ownCertificate: PhoneCert | undefined;

  constructor(private readonly service: KeyService) {}

  openSession(ticket: string): string {
    this.session = this.service.openSession(ticket);
    return this.session;
  }

  /** `restoredKey`: the private key that the app has just restored, if any. */
  bindUser(userId: string, deviceId: string, restoredKey: string | null) {
    if (restoredKey && restoredKey !== this.userKey?.privateKey) {
      throw new ServiceError('INIT_ECC_KEY_PAIR_ERROR', "The key isn't the restored one");
    }
    this.user = { userId, deviceId };
  }

  unbindUser() {
    this.user = undefined;
  }

  private requireUser(): BoundUser {
    if (!this.user) {
      throw new ServiceError('ERROR_BLE_ERROR', 'The key store has no user yet');
    }
    return this.user;
  }

  createUserKey(owner: string): UserKeyRecord {
    this.checkOwner(owner);
    return this.addUserKey(this.service.createUserKey(owner));
  }

  importUserKey(ticket: string, password: string, label: string, owner: string): UserKeyRecord {
    const key = this.service.requireUserKey(label);
    if (this.service.redeem(ticket) !== owner || key.owner !== owner) {
      throw new ServiceError('DA_ERROR_CLOUD_REQ_FAILED', 'The key belongs to another user');
    }
    if (key.agentPassword !== password) {
      throw new ServiceError('DA_ERROR_CLOUD_REQ_FAILED', 'The agent password is wrong');
    }
    return this.addUserKey(key);
  }

  selectUserKey(label: string): boolean {
    // Throws if no session is open.
    this.service.ownerOf(this.session);
    if (!this.availableKeyLabels.has(label)) {
      return false;
    }
    this.userKey = this.service.requireUserKey(label);
    return true;
  }

  newRestoreCode(owner: string): string {
    this.checkOwner(owner);
    return this.service.newRestoreCode(owner);
  }

  restore(code: string, backup: string): string {
    const key = this.service.restore(this.service.ownerOf(this.session), code, backup);
    this.addUserKey(key);
    return key.privateKey;
  }

  /**
   * Returns the signature that the cloud requires for a new certificate. The phone signs with its own key,
   * not the user's, because the certificate contains the phone's public key.
   */
  signCertificateRequest(): string {
    const { deviceId, userId } = this.requireUser();
    return sign(Buffer.from(deviceId + userId), this.requireKey(0));
  }

  saveCertificate(certificate: PhoneCert) {
    if (!hasMatchingIds(certificate)) {
      throw new ServiceError('INIT_ECC_KEY_PAIR_ERROR', "The IDs don't match the certificate");
    }
    this.userCertificate = certificate;
  }

  certificateId(keyType: number): string {
    const certificate = keyType === 1 ? this.userCertificate : this.ownCertificate;
    if (!certificate) {
      return '';
    }
    this.requireUser();
    return certificate.uid;
  }

  sign(data: Buffer, keyType: number): string {
    this.requireUser();
    return sign(data, this.requireKey(keyType));
  }

  private requireKey(keyType: number): KeyPair {
    const key = keyType === 0 ? this.ownKey : this.userKey;
    if (!key) {
      throw new ServiceError('INIT_ECC_KEY_PAIR_ERROR', "The phone doesn't have this key");
    }
    return key;
  }

  ensureOwnKey(): KeyPair {
    this.ownKey ??= newKeyPair();
    return this.ownKey;
  }

  decrypt(cipherText: string): string {
    return decrypt(cipherText, this.requireKey(1)).toString('utf8');
  }

  /** Has the same effect as a sign-in on this phone. */
  storeKeyAndCertificate(key: UserKey, certificate: PhoneCert) {
    this.addUserKey(key);
    this.userCertificate = certificate;
  }

  /** Deletes all keys. On a phone, this also happens when the user removes the screen lock. */
  clear() {
    this.availableKeyLabels.clear();
    this.ownKey = undefined;
    this.userKey = undefined;
    this.userCertificate = undefined;
    this.ownCertificate = undefined;
  }

  private addUserKey(key: UserKey): UserKeyRecord {
    const { publicKey: pubKey } = this.ensureOwnKey();
    this.availableKeyLabels.add(key.label);
    this.userKey = key;
    // `pubKey` is the phone's own key, `sm2PubKey` the user's.
    return {
      pubKey,
      userKeyLabel: key.label,
      cipherTextKey: this.service.backUp(key),
      sm2PubKey: key.publicKey,
    };
  }

  private checkOwner(owner: string) {
    if (this.service.ownerOf(this.session) !== owner) {
      throw new ServiceError(
        'DA_ERROR_CLOUD_REQ_FAILED',
        `The session doesn't belong to "${owner}"`,
      );
    }
  }
}
