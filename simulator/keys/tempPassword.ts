import { createHmac } from 'node:crypto';
import { pickerData } from '@orsel/lockfamilies/temppwd/pickerData';
import { perWorld } from '../world/perWorld';
import type { World } from '../world/World';

/** A temporary password is generated from these values and the lock's secret. */
export interface TempPasswordTerms {
  /** Sequence number of the password, 0 to 9. */
  readonly randomB: number;
  /** Start of the validity period, as returned by `counterOf`. */
  readonly counter: number;
  /** Index of the validity period in `dataTimestamp`. */
  readonly duration: number;
  /** 1 for a one-time password. */
  readonly extend: number;
}

const MINUTE_MS = 60_000;
/** Locks count time in steps of 15 minutes since the start of 2000. */
const STEP_MINUTES = 15;
const START_OF_2000 = Date.UTC(2000, 0, 1);

/**
 * Returns the number of steps since `startTime`. The app passes its own values, but locks always use the
 * defaults.
 */
export const counterOf = (
  wallTime: number,
  startTime = START_OF_2000,
  stepMinutes = STEP_MINUTES,
) => Math.floor((wallTime - startTime) / (stepMinutes * MINUTE_MS));

/**
 * Returns twelve digits. Three of them are `randomB`, `duration` and `extend`, so the lock only needs to try
 * each possible `counter`. `secret`: what only the lock and its users know.
 */
export function computePasswordDigits(
  secret: readonly unknown[],
  terms: TempPasswordTerms,
): string {
  const { randomB, counter, duration, extend } = terms;
  const mac = createHmac('sha256', JSON.stringify(secret))
    .update([randomB, counter, duration, extend].join())
    .digest();
  const proof = String(mac.readUIntBE(0, 6) % 1e9).padStart(9, '0');
  return `${proof.slice(0, 5)}${randomB}${duration}${extend}${proof.slice(5)}`;
}

/** Used one-time passwords, and revoked passwords. */
const invalidPasswords = perWorld(() => new Set<string>());

interface LockReference {
  readonly world: World;
  readonly serial: string;
}

const toId = ({ serial }: LockReference, typed: string) => `${serial} ${typed}`;

export const revokeTempPassword = (lock: LockReference, typed: string) =>
  invalidPasswords(lock.world).add(toId(lock, typed));

/**
 * Returns true if the password opens the lock. A one-time password is then used up. `wallTime`: a timestamp
 * whose UTC fields show the lock's local time.
 */
export function redeemTempPassword(
  lock: LockReference,
  secret: readonly unknown[],
  typed: string,
  wallTime: number,
): boolean {
  const [randomB = 0, duration = 0, extend = 0] = [...typed.slice(5, 8)].map(Number);
  const stepCount = (pickerData.dataTimestamp[duration] ?? 0) / (STEP_MINUTES * MINUTE_MS);
  const starts = Array.from({ length: stepCount }, (_, stepsAgo) => counterOf(wallTime) - stepsAgo);
  const isCorrect = starts.some(
    (counter) => computePasswordDigits(secret, { randomB, counter, duration, extend }) === typed,
  );
  if (!isCorrect || invalidPasswords(lock.world).has(toId(lock, typed))) {
    return false;
  }
  if (extend === 1) {
    revokeTempPassword(lock, typed);
  }
  return true;
}
