import { QEVManager } from '@orsel/cloud/keys/QEVManager';
import { Config } from '@orsel/foundation/session/Config';

/**
 * The user who signs an operation. Call `signedInUser()` only once, at the start of the operation. Otherwise
 * the app could send one user's signature with the session of the next.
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
