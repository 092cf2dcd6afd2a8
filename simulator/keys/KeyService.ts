import { createCipheriv, createDecipheriv, randomBytes, randomInt } from 'node:crypto';
import { ServiceError } from '../ServiceError';
import type { Clock } from '../world/Clock';
import { perWorld } from '../world/perWorld';
import { type KeyPair, newKeyPair } from './cipher';

export interface UserKey extends KeyPair {
  readonly label: string;
  /** Country code and phone number of the account, without a separator. */
  owner: string;
  /** Set if the cloud created the key for the user. A phone needs this password to import the key. */
  readonly agentPassword?: string;
}

interface RestoreCode {
  readonly code: string;
  readonly expiryTime: number;
}

const CODE_LIFETIME_MS = 5 * 60_000;

const token = (bytes = 16) => randomBytes(bytes).toString('hex');

/** The key service (QEV), which stores the users' keys. */
export class KeyService {
  private readonly tickets = new Map<string, string>();
  private readonly sessions = new Map<string, string>();
  private readonly userKeys = new Map<string, UserKey>();
  private readonly restoreCodes = new Map<string, RestoreCode>();
  private readonly backupKey = randomBytes(32);

  constructor(private readonly clock: Clock) {}

  /** Called by the cloud. With the ticket, a phone opens a session or imports a key. */
  issueTicket(owner: string): string {
    const ticket = token();
    this.tickets.set(ticket, owner);
    return ticket;
  }

  openSession(ticket: string): string {
    const owner = this.redeem(ticket);
    const session = token();
    this.sessions.set(session, owner);
    return session;
  }

  /** Invalidates a ticket and returns its owner. */
  redeem(ticket: string): string {
    const owner = this.tickets.get(ticket);
    this.tickets.delete(ticket);
    if (!owner) {
      throw new ServiceError(
        'DA_ERROR_CLOUD_REQ_FAILED',
        'The ticket is unknown or has already been used',
      );
    }
    return owner;
  }

  ownerOf(session: string): string {
    const owner = this.sessions.get(session);
    if (!owner) {
      throw new ServiceError('DA_ERROR_CLOUD_REQ_FAILED', 'No key-service session is open');
    }
    return owner;
  }

  /** Called when a user changes their phone number. */
  changeOwner(owner: string, newOwner: string) {
    for (const key of this.userKeys.values()) {
      if (key.owner === owner) {
        key.owner = newOwner;
      }
    }
    for (const [session, user] of this.sessions) {
      if (user === owner) {
        this.sessions.set(session, newOwner);
      }
    }
  }

  createUserKey(owner: string, agentPassword?: string): UserKey {
    const key = { ...newKeyPair(), label: `UK${token()}`, owner, agentPassword };
    this.userKeys.set(key.label, key);
    return key;
  }

  requireUserKey(label: string): UserKey {
    const key = this.userKeys.get(label);
    if (!key) {
      throw new ServiceError('DA_ERROR_CLOUD_REQ_FAILED', `There is no user key "${label}"`);
    }
    return key;
  }

  /**
   * Returns the encrypted backup of a user's key, which the cloud stores. The simulated backup contains only
   * the key's label.
   */
  backUp(key: UserKey): string {
    const nonce = randomBytes(12);
    const cipher = createCipheriv('aes-256-gcm', this.backupKey, nonce);
    const text = Buffer.concat([cipher.update(key.label, 'utf8'), cipher.final()]);
    return Buffer.concat([nonce, cipher.getAuthTag(), text]).toString('base64');
  }

  /** Creates the code that the owner gets by SMS to restore their key. */
  newRestoreCode(owner: string): string {
    const code = String(randomInt(100_000, 1_000_000));
    this.restoreCodes.set(owner, { code, expiryTime: this.clock.now() + CODE_LIFETIME_MS });
    return code;
  }

  restore(owner: string, code: string, backup: string): UserKey {
    const expected = this.restoreCodes.get(owner);
    if (expected?.code !== code) {
      throw new ServiceError('DA_ERROR_CLOUD_CODE_INVALID');
    }
    if (expected.expiryTime < this.clock.now()) {
      throw new ServiceError('DA_ERROR_CLOUD_CODE_EXPIRED');
    }
    this.restoreCodes.delete(owner);
    const key = this.requireUserKey(this.readBackup(backup));
    if (key.owner !== owner) {
      throw new ServiceError('DA_ERROR_CLOUD_REQ_FAILED', 'The key belongs to another user');
    }
    return key;
  }

  private readBackup(backup: string): string {
    const bytes = Buffer.from(backup, 'base64');
    try {
      const cipher = createDecipheriv('aes-256-gcm', this.backupKey, bytes.subarray(0, 12));
      cipher.setAuthTag(bytes.subarray(12, 28));
      return Buffer.concat([cipher.update(bytes.subarray(28)), cipher.final()]).toString('utf8');
    } catch (cause) {
      throw new ServiceError('DA_ERROR_CLOUD_REQ_FAILED', `The key backup is invalid (${cause})`);
    }
  }
}

export const keyService = perWorld((world) => new KeyService(world.clock));
