import type { EnvelopeA } from '../../api/envelopes';
import type { KnownPhoneCert, PhoneCert, UserRecord } from '../../api/responses/account';
import { CodeExchange } from './CodeExchange';

/** Signed in at the cloud. Nothing is kept on the phone yet. */
export interface SignInResult {
  readonly answer: EnvelopeA<UserRecord>;
  readonly cert: PhoneCert;
  readonly certInfo?: KnownPhoneCert;
}

/** What asking for a code finds out. The sign-in that follows goes by it. */
export class AccountLookup {
  /** Goes back with the code from the SMS. */
  secretKey = '';
  /** Somebody has an account with this number already. */
  isRegistered = false;
  /** The account's key; none for a new user, and for one who never had a key. */
  certInfo?: KnownPhoneCert;
  /** The certificates for keys in the phones' own key stores. */
  keyStoreCerts?: Promise<readonly KnownPhoneCert[]>;
  /** Otherwise the code restores the key first. */
  localKeyIsAvailable = false;

  readonly restoredKey = new CodeExchange<string>();
  readonly signedIn = new CodeExchange<EnvelopeA<UserRecord>>();
  /** The user had given up waiting. The next attempt with the same number and code need only keep it. */
  abandoned?: { readonly attempt: string; readonly signedIn: SignInResult };
}
