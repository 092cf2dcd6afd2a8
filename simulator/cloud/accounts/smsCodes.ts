/*
 * Sends verification codes to the world's phone and checks what comes back. Each code is stored
 * under a random `secretCode`, and a check needs that, the phone number and the code to match.
 * `isValidSmsCode` leaves the entry in place, so a code can be checked first and used later;
 * `redeemSmsCode` also deletes it, so that it works once.
 */
import { randomBytes, randomInt } from 'node:crypto';
import type { SmsCodeResponse } from '@orsel/cloud/api/responses/account';
import { ServiceError } from '../../ServiceError';
import { HOUR } from '../../world/Clock';
import { perWorld } from '../../world/perWorld';
import type { World } from '../../world/World';

interface SentCode {
  readonly code: string;
  readonly fullPhoneNumber: string;
  readonly time: number;
}

const CODE_LIFETIME_MS = 5 * 60_000;
const MAX_CODES_PER_HOUR = 10;

const texts: Readonly<Record<string, ((code: string) => string) | undefined>> = {
  zhCN: (code) => `您的验证码是${code}，5分钟内有效。`,
  zhHK: (code) => `您的驗證碼是${code}，5分鐘內有效。`,
  en: (code) => `${code} is your verification code. It is valid for 5 minutes.`,
};

/** By `secretCode`, which the app sends back together with the code from the SMS. */
const sentCodes = perWorld(() => new Map<string, SentCode>());

export const smsLanguages = perWorld(() => new Map<string, string>());

export function sendSmsCode(world: World, fullPhoneNumber: string): SmsCodeResponse {
  const now = world.clock.now();
  const sent = [...sentCodes(world).values()];
  // The window slides: a code sent exactly an hour ago no longer counts.
  const recent = sent.filter(
    (sms) => sms.fullPhoneNumber === fullPhoneNumber && sms.time > now - HOUR,
  );
  if (recent.length >= MAX_CODES_PER_HOUR) {
    throw new ServiceError('ERROR_HTTP_SEND_CODE_ERROR_OFTEN');
  }
  // The upper bound is exclusive, so codes run from 100000 to 999999 and have six digits without a
  // leading zero.
  const code = String(randomInt(100_000, 1_000_000));
  const secretCode = randomBytes(16).toString('hex');
  sentCodes(world).set(secretCode, { code, fullPhoneNumber, time: now });
  // English is used both for a number without a language and for a language without a text.
  const text = texts[smsLanguages(world).get(fullPhoneNumber) ?? 'en'] ?? texts.en;
  world.phone.receiveSms('Quillmarsh', text?.(code) ?? code, code);
  // `code` is empty, because the user has to enter it.
  return { secretCode, code: '' };
}

/** Throws if the code has expired. */
export function isValidSmsCode(
  world: World,
  fullPhoneNumber: string,
  secretCode: string,
  code: string,
) {
  const sent = sentCodes(world).get(secretCode);
  // An unknown `secretCode` fails the first comparison, so `sent` is defined in the second. A
  // wrong code returns false even after its expiry; only the right one gets as far as the expiry
  // error.
  if (sent?.fullPhoneNumber !== fullPhoneNumber || sent.code !== code) {
    return false;
  }
  if (sent.time < world.clock.now() - CODE_LIFETIME_MS) {
    throw new ServiceError('DA_ERROR_CLOUD_CODE_EXPIRED');
  }
  return true;
}

export const deleteSmsCode = (world: World, secretCode: string) =>
  sentCodes(world).delete(secretCode);

/**
 * A failed check deletes nothing, so the user can try the same SMS again.
 */
export const redeemSmsCode = (
  world: World,
  fullPhoneNumber: string,
  secretCode: string,
  code: string,
) => isValidSmsCode(world, fullPhoneNumber, secretCode, code) && deleteSmsCode(world, secretCode);

export function lastSmsCode(world: World, fullPhoneNumber: string): string {
  const sent = [...sentCodes(world).values()].filter(
    (sms) => sms.fullPhoneNumber === fullPhoneNumber,
  );
  // A map keeps insertion order, so the last match is the latest code sent.
  return sent.at(-1)?.code ?? '';
}
