import { randomBytes, randomInt } from 'node:crypto';
import type { SmsCodeResponse } from '@orsel/cloud/api/responses/account';
import { ServiceError } from '../../ServiceError';
import { HOUR } from '../../world/Clock';
import { perWorld } from '../../world/perWorld';
import type { World } from '../../world/World';

interface SentCode {
  readonly code: string;
  /** Country code and phone number, written together. */
  readonly owner: string;
  readonly time: number;
}

const CODE_LIFETIME_MS = 5 * 60_000;
const MAX_CODES_PER_HOUR = 10;

const texts: Readonly<Record<string, ((code: string) => string) | undefined>> = {
  zhCN: (code) => `您的验证码是${code}，5分钟内有效。`,
  zhHK: (code) => `您的驗證碼是${code}，5分鐘內有效。`,
  en: (code) => `${code} is your verification code. It is valid for 5 minutes.`,
};

/** By the secret code that goes back with the typed one. */
const sentCodes = perWorld(() => new Map<string, SentCode>());

/** The app's language, as each phone number's app has told it. */
export const smsLanguages = perWorld(() => new Map<string, string>());

export function sendSmsCode(world: World, owner: string): SmsCodeResponse {
  const now = world.clock.now();
  const sent = [...sentCodes(world).values()];
  const recent = sent.filter((one) => one.owner === owner && one.time > now - HOUR);
  if (recent.length >= MAX_CODES_PER_HOUR) {
    throw new ServiceError('ERROR_HTTP_SEND_CODE_ERROR_OFTEN');
  }
  const code = String(randomInt(100_000, 1_000_000));
  const secretCode = randomBytes(16).toString('hex');
  sentCodes(world).set(secretCode, { code, owner, time: now });
  const text = texts[smsLanguages(world).get(owner) ?? 'en'] ?? texts.en;
  world.phone.receiveSms('Quillmarsh', text?.(code) ?? code, code);
  return { secretCode, code: '' };
}

/** Whether this is the code that was sent. */
export function isValidSmsCode(world: World, owner: string, secretCode: string, code: string) {
  const sent = sentCodes(world).get(secretCode);
  if (sent?.owner !== owner || sent.code !== code) {
    return false;
  }
  if (sent.time < world.clock.now() - CODE_LIFETIME_MS) {
    throw new ServiceError('DA_ERROR_CLOUD_CODE_EXPIRED');
  }
  return true;
}

export const deleteSmsCode = (world: World, secretCode: string) =>
  sentCodes(world).delete(secretCode);

/** A right code is used up. */
export const redeemSmsCode = (world: World, owner: string, secretCode: string, code: string) =>
  isValidSmsCode(world, owner, secretCode, code) && deleteSmsCode(world, secretCode);

/** For requests that cover the code with their check value and don't tell it. */
export function lastSmsCode(world: World, owner: string): string {
  const sent = [...sentCodes(world).values()].filter((one) => one.owner === owner);
  return sent.at(-1)?.code ?? '';
}
