import { records } from '@orsel/foundation/constants/records';
import { type Clock, HOUR } from '../../world/Clock';
import { concatFields, encodeClock, encodeId, encodeName } from './fields';
import type { LockKey } from './usersAndKeys';

const events = records.P1_UNLOCK_KEY_TYPE;
const MAX_ENTRIES = 500;
const RECORD_LENGTH = 60;

/** The log on the lock itself. Times are in UTC. */
export class LockLog {
  /** Newest first. */
  private entries: readonly Buffer[] = [];

  constructor(
    private readonly clock: Clock,
    private readonly getUserName: (userId: number) => Buffer | undefined,
  ) {}

  get count(): number {
    return this.entries.length;
  }

  add(
    event: keyof typeof events,
    userId: number,
    key?: Pick<LockKey, 'id' | 'name'>,
    hoursAgo = 0,
  ) {
    const record = concatFields(
      events[event],
      userId,
      encodeClock(this.clock.now() - hoursAgo * HOUR),
      key ? encodeId(key.id) : Buffer.alloc(8),
      key?.name ?? this.getUserName(userId) ?? encodeName(''),
    );
    const entry = Buffer.concat([record, Buffer.alloc(RECORD_LENGTH)]).subarray(0, RECORD_LENGTH);
    this.entries = [entry, ...this.entries].slice(0, MAX_ENTRIES);
  }

  read(start: number, count: number): readonly Buffer[] {
    return this.entries.slice(start, start + count);
  }

  clear() {
    this.entries = [];
  }
}
