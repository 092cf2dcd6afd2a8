import { records } from '@orsel/foundation/constants/records';
import { type Clock, HOUR } from '../../world/Clock';
import { concatFields, encodeClock, encodeId, encodeName } from './fields';
import type { LockKey } from './usersAndKeys';

const events = records.P1_UNLOCK_KEY_TYPE;
const KEPT = 500;
const RECORD_LENGTH = 60;

/** The lock's own log. It runs in UTC. */
export class LockLog {
  /** Newest first. */
  private entries: readonly Buffer[] = [];

  constructor(
    private readonly clock: Clock,
    /** Of a user: what happens without a key is noted under it. */
    private readonly nameOf: (user: number) => Buffer | undefined,
  ) {}

  get count(): number {
    return this.entries.length;
  }

  add(event: keyof typeof events, user: number, key?: Pick<LockKey, 'id' | 'name'>, hoursAgo = 0) {
    const record = concatFields(
      events[event],
      user,
      encodeClock(this.clock.now() - hoursAgo * HOUR),
      key ? encodeId(key.id) : Buffer.alloc(8),
      key?.name ?? this.nameOf(user) ?? encodeName(''),
    );
    const entry = Buffer.concat([record, Buffer.alloc(RECORD_LENGTH)]).subarray(0, RECORD_LENGTH);
    this.entries = [entry, ...this.entries].slice(0, KEPT);
  }

  read(start: number, count: number): readonly Buffer[] {
    return this.entries.slice(start, start + count);
  }

  clear() {
    this.entries = [];
  }
}
