import { ApiException } from '@orsel/foundation/errors/ApiException';
import { settings } from '@orsel/foundation/settings';
import { HTTPClient } from '../rest/HTTPClient';
import { type CaptchaResult, toCaptchaFields } from './captchaFields';
import { createApi } from './createApi';
import { orselAccountCalls } from './orselAccountCalls';
import { orselLockCalls } from './orselLockCalls';
import { replay, type StoredRequest } from './replay';

const calls = createApi({ ...orselAccountCalls, ...orselLockCalls });

/** The main back end: accounts, locks, remote unlocking, messages and the app itself. */
export const OrselAPI = {
  ...calls,

  AUTHENTICATE_CODE_CAPTCHA: ({
    captchaResult,
    ...request
  }: CodeRequest & { captchaResult?: CaptchaResult }) =>
    calls.AUTHENTICATE_CODE_CAPTCHA({ ...request, ...toCaptchaFields(captchaResult) }),

  /**
   * Requests the binding SMS of a J2 lock. The URL comes from a scanned code, which anyone could have
   * printed, so only known hosts are accepted.
   */
  async SEND_BIND_J2_SMS(url: string) {
    if (!isBindingUrl(url)) {
      throw new ApiException(undefined, 'The QR code contains no valid URL for adding the lock');
    }
    return HTTPClient.HTTPClientInstance().GET_WITH_URL(url);
  },

  /** Sends a request that was stored while the phone was offline. */
  SUBMIT_API_CACHE_REQ: (request: StoredRequest) =>
    replay(HTTPClient.HTTPClientInstance(), request),
};

type CodeRequest = Parameters<typeof calls.AUTHENTICATE_CODE>[0];

/** True if a scanned text is the URL that a J2 lock shows as a QR code. */
export function isBindingUrl(url: string) {
  try {
    const { protocol, host } = new URL(url);
    return /^https?:$/.test(protocol) && settings.j2BindingHosts.includes(host);
  } catch {
    return false;
  }
}
