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
  readonly code: string;
  /** The cloud returned this when it sent the SMS code. */
  readonly secretCode: string;
  readonly progress: SignInProgress;
}

/** Includes the phone number, because the user may try the same code with another number. */
export const getAttemptId = ({ number, code }: Pick<SignInRequest, 'number' | 'code'>) =>
  `+${number.countryCode} ${number.phoneNumber} ${code}`;

/**
 * Signs in with an SMS code that the cloud has sent. For codes that the key service has sent, see
 * `signInWithKnownKey`.
 */
export const signInWithCode = (request: SignInRequest, deviceId: string) => {
  const { number, phone, code, secretCode, progress } = request;
  // A code is valid only once, so a second attempt with it gets the first response.
  return progress.signInExchange.redeem(getAttemptId(request), async () => {
    if (!secretCode) {
      // The response to the SMS request was lost. Without its secret code, the cloud rejects any SMS code.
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
