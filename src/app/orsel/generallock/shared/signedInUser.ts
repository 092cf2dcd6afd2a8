import { QEVManager } from '@orsel/cloud/keys/QEVManager';
import { Config } from '@orsel/foundation/session/Config';

/**
 * The user who signs an operation. Call `signedInUser()` only at the start: if the account changes during the
 * operation, one user's signature must not be sent with the session of another.
 */
export interface SignedInUser {
  readonly userId: string;
  readonly session: string;
  /** Signs `texts`, joined without separators. */
  sign(charset: 'UTF-8' | 'GBK', ...texts: readonly (string | number)[]): Promise<string>;
}

export function signedInUser(): SignedInUser {
  const config = Config.getInstance();
  const userKeyLabel = config.getUserKeyLabel();
  if (!userKeyLabel) {
    throw new Error('The user has no key');
  }
  return {
    userId: config.getUserId(),
    session: config.getSessionId(),
    sign: (charset, ...texts) =>
      new QEVManager().signDataWithUserKey({ signData: texts.join(''), userKeyLabel, charset }),
  };
}
