import { type CaptchaResult, toCaptchaFields } from '@orsel/cloud/api/captchaFields';
import { Log_W } from '@orsel/foundation/log/Log';
import { parseJsonObject, stringOrUndefined } from '@orsel/foundation/utils/parseJsonObject';
import { tryRead } from '@orsel/foundation/utils/tryRead';

export type CaptchaMessage =
  | { readonly kind: 'ready' | 'closed' }
  | { readonly kind: 'failed'; readonly reason?: string }
  | { readonly kind: 'solved'; readonly result: CaptchaResult };

export function parseCaptchaMessage(text: string): CaptchaMessage | undefined {
  const message = tryRead('A message of the captcha page', () => parseJsonObject(text));
  switch (message?.type) {
    case 'ready':
      return { kind: 'ready' };
    case 'close':
      return { kind: 'closed' };
    case 'error':
      return { kind: 'failed', reason: stringOrUndefined(message.msg) };
    case 'fail':
      return { kind: 'failed' };
  }
  // Some versions of the page send the result without a `type`.
  const hasResultType = message?.type === 'success' || message?.type === 'result';
  const result = [hasResultType && message.data, message].find(isCaptchaResult);
  if (!result) {
    Log_W('Unknown message from the captcha page', message?.type);
  }
  return result && { kind: 'solved', result };
}

const isCaptchaResult = (value: unknown): value is CaptchaResult =>
  typeof value === 'object' &&
  value !== null &&
  Object.values(toCaptchaFields(value)).every(Boolean);
