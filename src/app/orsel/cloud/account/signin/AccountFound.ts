import type { KnownPhoneCert, UserRecord } from '../../api/answers/account';
import type { EnvelopeA } from '../../api/envelopes';
import { CodeExchange } from './CodeExchange';

/** What asking for a code finds out. The sign-in that follows goes by it. */
export class AccountFound {
  /** Goes back with the code from the SMS. */
  secretKey = '';
  /** The account's key; none for a new user, and for one who never had a key. */
  certInfo?: KnownPhoneCert;
  /** Otherwise the code restores the key first. */
  localKeyIsAvailable = false;

  readonly restoredKey = new CodeExchange<string>();
  readonly signedIn = new CodeExchange<EnvelopeA<UserRecord>>();
}
