/*
 * Counts wrong login codes by full phone number and turns the fifth into a lockout.
 * `throwIfAccountLocked` has to run before a code is checked, because it also drops outdated
 * counts; `createLoginError` adds to whatever count is stored.
 */
import { ServiceError } from '../../ServiceError';
import { HOUR } from '../../world/Clock';
import { perWorld } from '../../world/perWorld';
import type { World } from '../../world/World';

const LOCKOUT_MS = 24 * HOUR;
const MAX_ATTEMPTS = 5;

interface Failures {
  readonly count: number;
  readonly last: number;
}

const failures = perWorld(() => new Map<string, Failures>());

/**
 * `timestamp` is the end of the lockout: the time of the last wrong code plus 24 hours.
 */
const lockedOutError = (since: number) =>
  new ServiceError('ERR_HTTP_SERVER_LOGIN_FAIL_LOCK', undefined, { timestamp: since + LOCKOUT_MS });

/** Five wrong codes lock an account for a day. Fewer are forgotten after an hour. */
export function throwIfAccountLocked(world: World, fullPhoneNumber: string) {
  const previous = failures(world).get(fullPhoneNumber);
  if (!previous) {
    return;
  }
  const age = world.clock.now() - previous.last;
  if (previous.count >= MAX_ATTEMPTS && age <= LOCKOUT_MS) {
    throw lockedOutError(previous.last);
  }
  // A lockout that is over is dropped as well. Otherwise the next wrong code would count as the
  // sixth and lock the number again.
  if (previous.count >= MAX_ATTEMPTS || age > HOUR) {
    failures(world).delete(fullPhoneNumber);
  }
}

/** Counts a wrong code, and returns the error for the app. */
export function createLoginError(world: World, fullPhoneNumber: string): ServiceError {
  const count = (failures(world).get(fullPhoneNumber)?.count ?? 0) + 1;
  const last = world.clock.now();
  failures(world).set(fullPhoneNumber, { count, last });
  if (count >= MAX_ATTEMPTS) {
    return lockedOutError(last);
  }
  // The attempts left, despite the name.
  const failCount = MAX_ATTEMPTS - count;
  // Wrong codes 1 and 2 leave 4 and 3 attempts and give the plain error. Codes 3 and 4 leave 2 and
  // 1 and give the alert.
  return failCount <= 2
    ? new ServiceError('ERR_HTTP_SERVER_LOGIN_FAIL_ALERT', undefined, { failCount })
    : new ServiceError('ERROR_HTTP_LOGIN_CODE_ERROR');
}

export const clearFailedLogins = (world: World, fullPhoneNumber: string) =>
  failures(world).delete(fullPhoneNumber);
