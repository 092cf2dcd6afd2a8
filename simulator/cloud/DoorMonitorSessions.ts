import { randomBytes } from 'node:crypto';
import type { LookOutsideStatus } from '@orsel/cloud/api/responses/generalLock';
import { remoteOperations } from '@orsel/foundation/constants/remoteOperations';
import type { Clock } from '../world/Clock';
import { perWorld } from '../world/perWorld';

const { LOCK_JOINED_ROOM, REMOTE_OUTLOOK_LOCK_LIGHT_ON, REMOTE_OUTLOOK_LOCK_LIGHT_OFF } =
  remoteOperations.REMOTE_LOOK_OUTSIDE_CMD;
const going: readonly number[] = [
  LOCK_JOINED_ROOM,
  REMOTE_OUTLOOK_LOCK_LIGHT_ON,
  REMOTE_OUTLOOK_LOCK_LIGHT_OFF,
];

/** How long a user may watch. */
const PATIENCE = 180_000;
/** How often the app asks before the lock has woken up and joined. */
const WAKING = 2;

/** Somebody watches the door through a lock's camera. */
export class Look {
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

  get isOver(): boolean {
    return !going.includes(this.code) || this.start + PATIENCE < this.clock.now();
  }

  /** What the app hears when it asks; at first nothing. */
  status(): LookOutsideStatus | undefined {
    this.asked += 1;
    if (this.asked <= WAKING && this.code === LOCK_JOINED_ROOM) {
      return undefined;
    }
    const { code } = this;
    return code === LOCK_JOINED_ROOM ? { code, voiceNetToken: this.tid } : { code };
  }

  /** A `REMOTE_LOOK_OUTSIDE_CMD`, of the app or of the lock itself. */
  become(code: number) {
    this.code = code;
  }
}

/** The doors that are being watched, and those that were. */
export class Looks {
  private looks: readonly Look[] = [];

  constructor(private readonly clock: Clock) {}

  start(deviceId: string): Look {
    const look = new Look(deviceId, this.clock);
    this.looks = [look, ...this.looks];
    return look;
  }

  find(tid: string): Look | undefined {
    return this.looks.find((look) => look.tid === tid);
  }

  get running(): readonly Look[] {
    return this.looks.filter(({ isOver }) => !isOver);
  }
}

export const looks = perWorld((world) => new Looks(world.clock));
