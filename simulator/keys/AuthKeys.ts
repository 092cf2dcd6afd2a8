import { randomBytes } from 'node:crypto';
import { ServiceError } from '../ServiceError';
import { perWorld } from '../world/perWorld';
import { type KeyPair, newKeyPair } from './cipher';

interface Licence {
  readonly authKeyLabel: string;
  readonly toUserKeyLabel: string;
}

/** Keys for one device each, and the licences by which several users may use them. */
class AuthKeys {
  private readonly keys = new Map<string, KeyPair>();
  private readonly licences = new Map<string, Licence>();

  create(): string {
    const label = `AK${randomBytes(16).toString('hex')}`;
    this.keys.set(label, newKeyPair());
    return label;
  }

  find(label: string): KeyPair {
    const key = this.keys.get(label);
    if (!key) {
      throw new ServiceError('DA_ERROR_CLOUD_REQ_FAILED', `There is no device key "${label}"`);
    }
    return key;
  }

  /** `request` is the JSON text that names the device's key and the user's. */
  issueLicence(request: string): string {
    const { authKeyLabel, toUserKeyLabel }: Licence = JSON.parse(request);
    this.find(authKeyLabel);
    const token = randomBytes(24).toString('base64url');
    this.licences.set(token, { authKeyLabel, toUserKeyLabel });
    return token;
  }

  /** The device's key, for a user whom the licence names. */
  redeem(token: string, userKeyLabels: (label: string) => boolean): KeyPair {
    const licence = this.licences.get(token);
    if (!licence || !userKeyLabels(licence.toUserKeyLabel)) {
      throw new ServiceError('DA_ERROR_CLOUD_REQ_FAILED', 'The licence is not for this user');
    }
    return this.find(licence.authKeyLabel);
  }
}

export const authKeys = perWorld(() => new AuthKeys());
