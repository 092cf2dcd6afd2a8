import { Refusal } from '../../ServiceError';
import { HOUR } from '../../world/Clock';
import { perWorld } from '../../world/perWorld';
import type { World } from '../../world/World';

const LOCK_TIME = 24 * HOUR;
const ALLOWED = 5;

interface Failures {
  readonly count: number;
  readonly last: number;
}

/** By country code and phone number. */
const failures = perWorld(() => new Map<string, Failures>());

const locked = (since: number) =>
  new Refusal('ERR_HTTP_SERVER_LOGIN_FAIL_LOCK', undefined, { timestamp: since + LOCK_TIME });

/** Five wrong codes lock an account for a day. */
export function refuseLocked(world: World, owner: string) {
  const failed = failures(world).get(owner);
  if (!failed) {
    return;
  }
  const age = world.clock.now() - failed.last;
  if (failed.count >= ALLOWED && age <= LOCK_TIME) {
    throw locked(failed.last);
  }
  if (failed.count >= ALLOWED || age > HOUR) {
    failures(world).delete(owner);
  }
}

/** What the person is told after a wrong code; the last attempts are counted down. */
export function countFailure(world: World, owner: string): Refusal {
  const count = (failures(world).get(owner)?.count ?? 0) + 1;
  const last = world.clock.now();
  failures(world).set(owner, { count, last });
  if (count >= ALLOWED) {
    return locked(last);
  }
  const failCount = ALLOWED - count;
  return failCount <= 2
    ? new Refusal('ERR_HTTP_SERVER_LOGIN_FAIL_ALERT', undefined, { failCount })
    : new Refusal('ERROR_HTTP_LOGIN_CODE_ERROR');
}

export const forgetFailures = (world: World, owner: string) => failures(world).delete(owner);
