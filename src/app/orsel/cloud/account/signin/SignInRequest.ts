import { OrselAPI } from '../../api/OrselAPI';
import type { PhoneNumber } from '../../keys/keyService';
import type { AccountLookup } from './AccountLookup';
import { expiredCodeError } from './CodeExchange';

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
  readonly found: AccountLookup;
}

/** One code may be tried with several numbers. */
export const attemptKey = ({ number, code }: Pick<SignInRequest, 'number' | 'code'>) =>
  `+${number.countryCode} ${number.phoneNumber} ${code}`;

/** With the code that the cloud itself has sent. */
export const signInWithCode = (request: SignInRequest, deviceId: string) => {
  const { number, phone, code, secretCode, found } = request;
  return found.signedIn.redeem(attemptKey(request), async () => {
    if (!secretCode) {
      // The cloud's answer to the request for the code was lost: any code would be called wrong.
      throw expiredCodeError();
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
