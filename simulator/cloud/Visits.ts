import { randomBytes } from 'node:crypto';
import { createUploadUrl } from '../net/uploads';
import type { Clock } from '../world/Clock';
import { perWorld } from '../world/perWorld';
import type { Account } from './accounts/Account';

const ANSWER_TIMEOUT_MS = 120_000;
/** Phones end a call after 180 s. The lock waits a little longer. */
const MAX_CALL_MS = 190_000;

/** "interrupted": somebody opened the door at the lock. "replaced": the visitor rang again. */
export type Ending =
  'opened' | 'refused' | 'wrongPassword' | 'interrupted' | 'left' | 'timedOut' | 'replaced';

/** A ring at a lock's doorbell. */
export class Visit {
  readonly tid = randomBytes(8).toString('hex');
  /** Part of each answer to this ring, to prevent replay. */
  readonly rand = randomBytes(16).toString('hex');
  readonly time: number;
  /** True after a wrong password in a video call, until the app has fetched this result. */
  hasWrongPassword = false;
  /** For video calls: the URL to which the lock uploads a picture of the visitor. */
  readonly imageUrl = createUploadUrl('visits', 'door.jpg');
  /** The user whose answer ended the visit, if any. */
  endedBy: Account | undefined;
  private recordedEnding: Ending | undefined;
  private call: { readonly account: Account; readonly start: number } | undefined;

  constructor(
    readonly serial: string,
    /** `unpaid`: a photo instead of a video call, because the lock has no call time left. */
    readonly ringType: 'plain' | 'photo' | 'unpaid' | 'video',
    private readonly clock: Clock,
  ) {
    this.time = clock.now();
  }

  /** Undefined while the visit is pending. */
  get ending(): Ending | undefined {
    const { call, time, clock } = this;
    const expiresAt = call ? call.start + MAX_CALL_MS : time + ANSWER_TIMEOUT_MS;
    return this.recordedEnding ?? (expiresAt < clock.now() ? 'timedOut' : undefined);
  }

  get answeredBy(): Account | undefined {
    return this.call?.account;
  }

  set answeredBy(account: Account) {
    this.call = { account, start: this.clock.now() };
  }

  isAnsweredByOther(account: Account): boolean {
    return !!this.answeredBy && this.answeredBy !== account;
  }

  close(ending: Ending, by?: Account) {
    this.recordedEnding = ending;
    this.endedBy = by;
  }
}

export class Visits {
  private visits: readonly Visit[] = [];

  constructor(private readonly clock: Clock) {}

  ring(serial: string, ringType: Visit['ringType'] = 'plain'): Visit {
    this.findPending(serial)?.close('replaced');
    const visit = new Visit(serial, ringType, this.clock);
    this.visits = [visit, ...this.visits];
    return visit;
  }

  find(tid: string): Visit | undefined {
    return this.visits.find((visit) => visit.tid === tid);
  }

  findPending(serial: string): Visit | undefined {
    return this.visits.find((visit) => visit.serial === serial && !visit.ending);
  }
}

export const visits = perWorld((world) => new Visits(world.clock));
