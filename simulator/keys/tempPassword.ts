import { createHmac } from 'node:crypto';
import { pickerData } from '@orsel/lockfamilies/temppwd/pickerData';
import { perWorld } from '../world/perWorld';
import type { World } from '../world/World';

/** What tells one temporary password of a lock from another. */
export interface TempPasswordTerms {
  readonly randomB: number;
  /** The start, in steps of the wall clock. */
  readonly counter: number;
  /** The index of the validity period. */
  readonly duration: number;
  /** 1: the password opens once. */
  readonly extend: number;
}

const MINUTE = 60_000;
/** The lock counts by quarters of an hour from the start of 2000. */
const STEP = 15;
const base = Date.UTC(2000, 0, 1);

export const counterOf = (wallTime: number, since = base, steps = STEP) =>
  Math.floor((wallTime - since) / (steps * MINUTE));

/**
 * Twelve digits. Those in the middle tell the lock most of the terms, so that it has to try no more
 * than the starts. `secret` is what only the lock and its users know.
 */
export function tempPassword(secret: readonly unknown[], terms: TempPasswordTerms): string {
  const { randomB, counter, duration, extend } = terms;
  const mac = createHmac('sha256', JSON.stringify(secret))
    .update([randomB, counter, duration, extend].join())
    .digest();
  const proof = String(mac.readUIntBE(0, 6) % 1e9).padStart(9, '0');
  return `${proof.slice(0, 5)}${randomB}${duration}${extend}${proof.slice(5)}`;
}

/** What no longer opens a door: one-time passwords that have, and those taken back. */
const usedPasswords = perWorld(() => new Set<string>());

interface KeypadLock {
  readonly world: World;
  readonly serial: string;
}

const nameOf = ({ serial }: KeypadLock, typed: string) => `${serial} ${typed}`;

export const revokeTempPassword = (lock: KeypadLock, typed: string) =>
  usedPasswords(lock.world).add(nameOf(lock, typed));

/**
 * Whether a lock opens to a temporary password. `wallTime` is what its clock shows, taken as UTC: a
 * phone in another zone makes passwords for another hour.
 */
export function redeemTempPassword(
  lock: KeypadLock,
  secret: readonly unknown[],
  typed: string,
  wallTime: number,
): boolean {
  const [randomB = 0, duration = 0, extend = 0] = [...typed.slice(5, 8)].map(Number);
  const steps = (pickerData.dataTimestamp[duration] ?? 0) / (STEP * MINUTE);
  const starts = Array.from({ length: steps }, (_, ago) => counterOf(wallTime) - ago);
  const isGood = starts.some(
    (counter) => tempPassword(secret, { randomB, counter, duration, extend }) === typed,
  );
  if (!isGood || usedPasswords(lock.world).has(nameOf(lock, typed))) {
    return false;
  }
  if (extend === 1) {
    revokeTempPassword(lock, typed);
  }
  return true;
}
