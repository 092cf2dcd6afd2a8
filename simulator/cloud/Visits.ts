import { randomBytes } from 'node:crypto';
import { reserveObjectUrl } from '../net/uploads';
import type { Clock } from '../world/Clock';
import { perWorld } from '../world/perWorld';
import type { Account } from './accounts/Account';

/** How long a lock waits for an answer. */
const ANSWER_TIMEOUT_MS = 120_000;
/** How long it waits for the end of a talk, which phones end after three minutes. */
const MAX_CALL_MS = 190_000;

/** "interrupted": somebody has opened at the lock itself. "replaced": the visitor has rung again. */
export type Ending =
  'opened' | 'refused' | 'wrongPassword' | 'interrupted' | 'left' | 'timedOut' | 'replaced';

/** Somebody has rung at a lock and wants to be let in. */
export class Visit {
  readonly tid = randomBytes(8).toString('hex');
  /** The lock's, so that no answer serves twice. */
  readonly rand = randomBytes(16).toString('hex');
  readonly time: number;
  /** The lock has refused the password, which the app has not heard yet. */
  hasWrongPassword = false;
  /** Where the lock should leave a picture of a call. */
  readonly imageUrl = reserveObjectUrl('visits', 'door.jpg');
  /** Who ended it, if anybody did. */
  endedBy: Account | undefined;
  private end: Ending | undefined;
  private talk: { readonly account: Account; readonly start: number } | undefined;

  constructor(
    /** Of the lock. */
    readonly serial: string,
    readonly way: 'plain' | 'photo' | 'unpaid' | 'video',
    private readonly clock: Clock,
  ) {
    this.time = clock.now();
  }

  /** None while the visitor waits. */
  get ending(): Ending | undefined {
    const { talk, time, clock } = this;
    const lapse = talk ? talk.start + MAX_CALL_MS : time + ANSWER_TIMEOUT_MS;
    return this.end ?? (lapse < clock.now() ? 'timedOut' : undefined);
  }

  /** Who talks to them, and has not decided yet. */
  get answeredBy(): Account | undefined {
    return this.talk?.account;
  }

  set answeredBy(account: Account) {
    this.talk = { account, start: this.clock.now() };
  }

  /** Whether another member of the family sees to it. */
  isAnsweredByOther(account: Account): boolean {
    return !!this.answeredBy && this.answeredBy !== account;
  }

  close(ending: Ending, by?: Account) {
    this.end = ending;
    this.endedBy = by;
  }
}

/** The requests to open from afar, for which the phones of a lock's users ask. */
export class Visits {
  private visits: readonly Visit[] = [];

  constructor(private readonly clock: Clock) {}

  ring(serial: string, way: Visit['way'] = 'plain'): Visit {
    this.findPending(serial)?.close('replaced');
    const visit = new Visit(serial, way, this.clock);
    this.visits = [visit, ...this.visits];
    return visit;
  }

  find(tid: string): Visit | undefined {
    return this.visits.find((visit) => visit.tid === tid);
  }

  /** The visitor at this lock. */
  findPending(serial: string): Visit | undefined {
    return this.visits.find((visit) => visit.serial === serial && !visit.ending);
  }
}

export const visits = perWorld((world) => new Visits(world.clock));
