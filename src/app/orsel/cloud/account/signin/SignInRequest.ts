import { OrselAPI } from '../../api/OrselAPI';
import type { PhoneNumber } from '../../keys/keyService';
import { expiredCodeError } from './CodeExchange';
import type { SignInProgress } from './SignInProgress';

export interface SignInRequest {
  readonly number: PhoneNumber;
  readonly phone: {
    /** The address for push messages. */
    readonly registrationId: string;
    readonly deviceType: number;
    readonly version: string | number;
  };
  /** The code that the user entered. */
  readonly code: string;
  /** The cloud returned this when it sent the SMS code. */
  readonly secretCode: string;
  readonly progress: SignInProgress;
}

/**
 * Identifies an attempt. Contains the phone number too, because the user may try the same code with another
 * number.
 */
export const getAttemptId = ({ number, code }: Pick<SignInRequest, 'number' | 'code'>) =>
  `+${number.countryCode} ${number.phoneNumber} ${code}`;

/**
 * Signs in with an SMS code from the cloud. If the phone lacks the user's key, the key service sends the code
 * instead, and `signInWithKnownKey` restores the key with it.
 */
export const signInWithCode = (request: SignInRequest, deviceId: string) => {
  const { number, phone, code, secretCode, progress } = request;
  // If the user tries the same code again, `redeem` returns the first response, because a code is valid once.
  return progress.signInExchange.redeem(getAttemptId(request), async () => {
    if (!secretCode) {
      // The response with the secret code was lost. The cloud would reject any SMS code without it.
      throw expiredCodeError();
    }
    return OrselAPI.AUTHENTICATE_LOGIN({
      ...number,
      ...phone,
      code,
      secretCode,
      type: '2', // the only type that the app uses
      deviceId,
    });
  });
};
