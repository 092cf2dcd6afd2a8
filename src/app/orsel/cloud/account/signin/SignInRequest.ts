import type { KnownPhoneCert, PhoneCert, UserRecord } from '../../api/answers/account';
import type { EnvelopeA } from '../../api/envelopes';
import { OrselAPI } from '../../api/OrselAPI';
import type { PhoneNumber } from '../../keys/keyService';
import type { AccountFound } from './AccountFound';
import { usedUpCode } from './CodeExchange';

/** What the cloud is told at a sign-in, whichever way it goes. */
export interface SignInRequest {
  readonly number: PhoneNumber;
  readonly phone: {
    /** Where the user's pushes go. */
    readonly registrationId: string;
    readonly deviceType: number;
    readonly version: string | number;
  };
  /** As the user typed it. */
  readonly code: string;
  readonly secretCode: string;
  readonly found: AccountFound;
}

/** Signed in at the cloud. Nothing is kept on the phone yet. */
export interface SignedIn {
  readonly answer: EnvelopeA<UserRecord>;
  readonly cert: PhoneCert;
  readonly certInfo?: KnownPhoneCert;
}

/** With the code that the cloud itself has sent. */
export const signInWithCode = (request: SignInRequest, deviceId: string) => {
  const { number, phone, code, secretCode, found } = request;
  return found.signedIn.give(code, async () => {
    if (!secretCode) {
      // The cloud's answer to the request for the code was lost: any code would be called wrong.
      throw usedUpCode();
    }
    return OrselAPI.AUTHENTICATE_LOGIN({
      ...number,
      ...phone,
      code,
      secretCode,
      type: '2',
      deviceId,
    });
  });
};
