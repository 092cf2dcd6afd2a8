import { randomBytes } from 'node:crypto';
import { ServiceError } from '../ServiceError';
import { perWorld } from '../world/perWorld';
import { type KeyPair, newKeyPair } from './cipher';

interface Licence {
  readonly authKeyLabel: string;
  readonly toUserKeyLabel: string;
}

/**
 * Auth keys: key pairs that encrypt the secrets of devices. A licence allows a user to decrypt with one of
 * them.
 */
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

  issueLicence(request: string): string {
    const { authKeyLabel, toUserKeyLabel }: Licence = JSON.parse(request);
    this.find(authKeyLabel);
    const token = randomBytes(24).toString('base64url');
    this.licences.set(token, { authKeyLabel, toUserKeyLabel });
    return token;
  }

  findLicensedKey(token: string, isUserKeyLabel: (label: string) => boolean): KeyPair {
    const licence = this.licences.get(token);
    if (!licence || !isUserKeyLabel(licence.toUserKeyLabel)) {
      throw new ServiceError('DA_ERROR_CLOUD_REQ_FAILED', 'The licence belongs to another user');
    }
    return this.find(licence.authKeyLabel);
  }
}

export const authKeys = perWorld(() => new AuthKeys());
