import type { EnvelopeA } from '../../api/envelopes';
import type { KnownPhoneCert, PhoneCert, UserRecord } from '../../api/responses/account';
import { CodeExchange } from './CodeExchange';

/** A successful sign-in that the phone hasn't saved yet. */
export interface SignInResult {
  readonly response: EnvelopeA<UserRecord>;
  readonly cert: PhoneCert;
  readonly certInfo?: KnownPhoneCert;
}

/**
 * What `getVerifyCode` finds out about an account, and the results that the next attempt to sign in reuses.
 */
export class AccountLookup {
  /** The cloud returns this when it sends an SMS code, and expects it back together with the code. */
  secretCode = '';
  /** True if there is an account with this phone number. */
  isRegistered = false;
  /** The account's key. Missing for new users, and for users who never had a key. */
  certInfo?: KnownPhoneCert;
  /** Certificates of keys in the phones' own key stores. */
  keyStoreCerts?: Promise<readonly KnownPhoneCert[]>;
  /** True if this phone has the user's key. Otherwise the SMS code restores it first. */
  localKeyIsAvailable = false;

  // Results of the SMS codes that the user has entered
  readonly restoredKey = new CodeExchange<string>();
  readonly signedIn = new CodeExchange<EnvelopeA<UserRecord>>();
  /**
   * A sign-in that the user cancelled before it succeeded. The next attempt with the same number and code
   * reuses it.
   */
  abandoned?: { readonly attempt: string; readonly signedIn: SignInResult };
}
