/*
 * Tracks live door views for each world, newest first. Starting a view registers a session under a
 * random `tid`, by which later requests find it again. Polls advance the session's own counter,
 * and status changes replace its code. Ended sessions stay in the list, so whether one is over is
 * worked out on each read, from its code and the world's clock.
 */
import { randomBytes } from 'node:crypto';
import type { LookOutsideStatus } from '@orsel/cloud/api/responses/generalLock';
import { remoteOperations } from '@orsel/foundation/constants/remoteOperations';
import type { Clock } from '../world/Clock';
import { perWorld } from '../world/perWorld';

const { LOCK_JOINED_ROOM, REMOTE_OUTLOOK_LOCK_LIGHT_ON, REMOTE_OUTLOOK_LOCK_LIGHT_OFF } =
  remoteOperations.REMOTE_LOOK_OUTSIDE_CMD;
const activeCodes: readonly number[] = [
  LOCK_JOINED_ROOM,
  REMOTE_OUTLOOK_LOCK_LIGHT_ON,
  REMOTE_OUTLOOK_LOCK_LIGHT_OFF,
];

const MAX_DURATION_MS = 180_000;
const POLLS_UNTIL_JOINED = 2;

/** A live view of the door through a lock's camera. */
export class DoorMonitorSession {
  readonly tid = randomBytes(8).toString('hex');
  private readonly start: number;
  private pollCount = 0;
  /** A `REMOTE_LOOK_OUTSIDE_CMD`. The first polls don't return it, because the lock needs time to join. */
  private code: number = LOCK_JOINED_ROOM;

  constructor(
    readonly deviceId: string,
    private readonly clock: Clock,
  ) {
    this.start = clock.now();
  }

  get hasEnded(): boolean {
    // A code outside `activeCodes` ends the session at once. Otherwise age decides: a session
    // started at 0 still runs at 180,000 ms and has ended at 180,001.
    return !activeCodes.includes(this.code) || this.start + MAX_DURATION_MS < this.clock.now();
  }

  /** Undefined until the lock has joined. */
  pollStatus(): LookOutsideStatus | undefined {
    this.pollCount += 1;
    // Polls 1 and 2 return undefined and poll 3 returns the joined code. Once `setStatus` has set
    // another code, even the first poll returns it.
    if (this.pollCount <= POLLS_UNTIL_JOINED && this.code === LOCK_JOINED_ROOM) {
      return undefined;
    }
    const { code } = this;
    // The app joins the video call with this token.
    return code === LOCK_JOINED_ROOM ? { code, voiceNetToken: this.tid } : { code };
  }

  setStatus(code: number) {
    this.code = code;
  }
}

export class DoorMonitorSessions {
  private sessions: readonly DoorMonitorSession[] = [];

  constructor(private readonly clock: Clock) {}

  start(deviceId: string): DoorMonitorSession {
    const session = new DoorMonitorSession(deviceId, this.clock);
    this.sessions = [session, ...this.sessions];
    return session;
  }

  /**
   * Finds ended sessions too, so a caller that needs a live one must check `hasEnded`.
   */
  find(tid: string): DoorMonitorSession | undefined {
    return this.sessions.find((session) => session.tid === tid);
  }

  get running(): readonly DoorMonitorSession[] {
    return this.sessions.filter(({ hasEnded }) => !hasEnded);
  }
}

export const monitorSessions = perWorld((world) => new DoorMonitorSessions(world.clock));
