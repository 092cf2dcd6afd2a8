import { randomBytes } from 'node:crypto';
import { orselAccountCalls } from '@orsel/cloud/api/orselAccountCalls';
import { settings } from '@orsel/foundation/settings';
import { encrypt } from '../../keys/cipher';
import { ServiceError } from '../../ServiceError';
import { perWorld } from '../../world/perWorld';
import { accounts } from '../accounts/Accounts';
import {
  clearFailedLogins,
  createLoginError,
  throwIfAccountLocked,
} from '../accounts/failedLogins';
import { sessions } from '../accounts/Sessions';
import { signIn } from '../accounts/signIn';
import { redeemSmsCode, sendSmsCode, smsLanguages } from '../accounts/smsCodes';
import { handleCalls } from '../CallHandlers';
import type { CloudRequest } from '../CloudRequest';
import { createCaptcha, redeemCaptchaPass } from '../captcha';

const MAX_CLOCK_DIFFERENCE_MS = 5 * 60_000;

interface CodeRequest {
  readonly phoneNumber: string;
  readonly countryCode: string;
  readonly uuid: string;
  /** When the app sent the request, in milliseconds. */
  readonly stmp: number;
  readonly chkval: string;
}

function sendVerificationCode(request: CloudRequest<CodeRequest>) {
  const { phoneNumber, countryCode, uuid, stmp, chkval } = request.fields;
  request.requireCheckValue(chkval, phoneNumber, countryCode, uuid, stmp);
  // The app sends the real time. The world's clock may differ, because tests can advance it.
  if (Math.abs(stmp - Date.now()) > MAX_CLOCK_DIFFERENCE_MS) {
    throw new ServiceError('ERROR_HTTP_SEND_CODE_ERROR_TIMESTAMP');
  }
  const fullPhoneNumber = countryCode + phoneNumber;
  throwIfAccountLocked(request.world, fullPhoneNumber);
  return sendSmsCode(request.world, fullPhoneNumber);
}

/** The codes of `GET_LOGIN_CODE`, by the label of the user's key. */
const loginCodes = perWorld(() => new Map<string, string>());

/** Reviewers of the iOS app can't receive an SMS, so their account has a fixed code. */
const isReviewer = (phoneNumber: string, code: string) =>
  phoneNumber === settings.reviewAccountIos && code !== '' && code === settings.reviewLoginCode;

export const signingIn = handleCalls(orselAccountCalls, {
  GET_LOGIN_CAPTCHA_CONFIG: ({ world }) => ({ captchaId: createCaptcha(world) }),

  SET_LOCAL_LANG(request) {
    const { countryCode, phoneNumber, lang, chkval } = request.fields;
    request.requireCheckValue(chkval, countryCode, phoneNumber, lang);
    smsLanguages(request.world).set(countryCode + phoneNumber, lang);
  },

  AUTHENTICATE_CODE: sendVerificationCode,

  AUTHENTICATE_CODE_CAPTCHA(request) {
    const { lotNumber, captchaOutput, passToken, genTime } = request.fields;
    const passed = redeemCaptchaPass(request.world, {
      lot_number: lotNumber,
      captcha_output: captchaOutput,
      pass_token: passToken,
      gen_time: genTime,
    });
    if (!passed) {
      throw new ServiceError('ERROR_HTTP_CAPTCHA_VERIFY_FAIL');
    }
    return sendVerificationCode(request);
  },

  AUTHENTICATE_LOGIN({ world, fields }) {
    // `code` is from the SMS, `secretCode` from the response to the request that sent the SMS.
    const { phoneNumber, countryCode, code, secretCode } = fields;
    const fullPhoneNumber = countryCode + phoneNumber;
    throwIfAccountLocked(world, fullPhoneNumber);
    if (
      !isReviewer(phoneNumber, code) &&
      !redeemSmsCode(world, fullPhoneNumber, secretCode, code)
    ) {
      throw createLoginError(world, fullPhoneNumber);
    }
    clearFailedLogins(world, fullPhoneNumber);
    const account = accounts(world).findOrCreate(countryCode, phoneNumber);
    return signIn(world, account, fields);
  },

  /** For a phone that has just restored the user's key. Only a phone with this key can decrypt the code. */
  GET_LOGIN_CODE({ world, fields }) {
    const key = accounts(world).findByKey(fields.keyLabel)?.userKey;
    if (!key) {
      throw new ServiceError('ERROR_SYSTEM_ERROR', 'No account has this key');
    }
    const code = randomBytes(16).toString('hex');
    loginCodes(world).set(key.label, code);
    return encrypt(Buffer.from(code), key.publicKey);
  },

  LOGIN_USE_CODE(request) {
    const { world, fields } = request;
    const { keyLabel, phoneNumber, countryCode, deviceId, deviceType, version, chkval } = fields;
    const code = loginCodes(world).get(keyLabel) ?? '';
    loginCodes(world).delete(keyLabel);
    request.requireCheckValue(
      chkval,
      keyLabel,
      code,
      phoneNumber,
      countryCode,
      deviceId,
      deviceType,
      version,
    );
    const account = accounts(world).findByKey(keyLabel);
    if (account?.fullPhoneNumber !== countryCode + phoneNumber) {
      throw new ServiceError('ERROR_SYSTEM_ERROR', 'The key belongs to another user');
    }
    return signIn(world, account, fields);
  },

  LOGOUT({ world, session }) {
    sessions(world).end(session);
  },
});
