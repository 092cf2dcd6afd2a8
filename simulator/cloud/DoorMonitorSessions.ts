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

/** How long a user may watch. */
const MAX_DURATION_MS = 180_000;
/** How often the app asks before the lock has woken up and joined. */
const POLLS_UNTIL_JOINED = 2;

/** Somebody watches the door through a lock's camera. */
export class DoorMonitorSession {
  readonly tid = randomBytes(8).toString('hex');
  private readonly start: number;
  private asked = 0;
  private code: number = LOCK_JOINED_ROOM;

  constructor(
    readonly deviceId: string,
    private readonly clock: Clock,
  ) {
    this.start = clock.now();
  }

  get hasEnded(): boolean {
    return !activeCodes.includes(this.code) || this.start + MAX_DURATION_MS < this.clock.now();
  }

  /** What the app hears when it asks; at first nothing. */
  status(): LookOutsideStatus | undefined {
    this.asked += 1;
    if (this.asked <= POLLS_UNTIL_JOINED && this.code === LOCK_JOINED_ROOM) {
      return undefined;
    }
    const { code } = this;
    return code === LOCK_JOINED_ROOM ? { code, voiceNetToken: this.tid } : { code };
  }

  /** A `REMOTE_LOOK_OUTSIDE_CMD`, of the app or of the lock itself. */
  setStatus(code: number) {
    this.code = code;
  }
}

/** The doors that are being watched, and those that were. */
export class DoorMonitorSessions {
  private monitorSessions: readonly DoorMonitorSession[] = [];

  constructor(private readonly clock: Clock) {}

  start(deviceId: string): DoorMonitorSession {
    const session = new DoorMonitorSession(deviceId, this.clock);
    this.monitorSessions = [session, ...this.monitorSessions];
    return session;
  }

  find(tid: string): DoorMonitorSession | undefined {
    return this.monitorSessions.find((session) => session.tid === tid);
  }

  get running(): readonly DoorMonitorSession[] {
    return this.monitorSessions.filter(({ hasEnded }) => !hasEnded);
  }
}

export const monitorSessions = perWorld((world) => new DoorMonitorSessions(world.clock));
