import type { EnvelopeA } from '../../api/envelopes';
import type { KnownPhoneCert, PhoneCert, UserRecord } from '../../api/responses/account';
import { CodeExchange } from './CodeExchange';

/** A successful sign-in that the phone hasn't saved yet. */
export interface SignInResult {
  readonly response: EnvelopeA<UserRecord>;
  /** The certificate of this phone's key. */
  readonly cert: PhoneCert;
  /**
   * The certificate that the cloud lists first for this account, normally `cert` again. The app stores it to
   * check the key at the next start.
   */
  readonly certInfo?: KnownPhoneCert;
}

/**
 * What `getVerifyCode` finds out about an account, and the results that the next attempt to sign in reuses.
 */
export class SignInProgress {
  /** The cloud returns this when it sends an SMS code, and expects it back together with the code. */
  secretCode = '';
  isRegistered = false;
  /** The certificate of the user's key. Missing if the user has no key yet. */
  certInfo?: KnownPhoneCert;
  /** Certificates of keys that are in a phone's own key store, for B3 locks. */
  keyStoreCerts?: Promise<readonly KnownPhoneCert[]>;
  /**
   * True if this phone has the user's key, or if an app store reviewer signs in. Otherwise the SMS code
   * restores the key first.
   */
  localKeyIsAvailable = false;

  readonly restoredKeyExchange = new CodeExchange<string>();
  readonly signInExchange = new CodeExchange<EnvelopeA<UserRecord>>();
  /**
   * A sign-in that the user cancelled before it succeeded. The next attempt with the same number and code
   * reuses it.
   */
  abandoned?: { readonly attemptId: string; readonly result: SignInResult };
}
