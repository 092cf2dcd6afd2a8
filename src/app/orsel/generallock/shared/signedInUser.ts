import { QEVManager } from '@orsel/cloud/keys/QEVManager';
import { Config } from '@orsel/foundation/session/Config';

/**
 * Who asks for a signed operation. Read once, when it begins: the account may change while it goes on,
 * and nothing may be sent that one user has signed and another one's session carries.
 */
export interface SignedInUser {
  readonly userId: string;
  readonly session: string;
  /** The user's signature of these texts, written one after the other. */
  sign(charset: 'UTF-8' | 'GBK', ...texts: readonly (string | number)[]): Promise<string>;
}

/** Fails when the user's key can't be used: nothing could be signed. */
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
