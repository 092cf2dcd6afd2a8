import type { LockHomeDetailModel } from './LockHomeDetailModel';
import type { CurrentDatabase } from './Table';
import { TableHelper } from './TableHelper';
import type { TableSchema } from './TableSchema';

const schema = {
  name: 'LockHomeDetailModel',
  primaryKey: 'lockSn',
  fields: {
    lockSn: 'text',
    power: 'integer?',
    powerUnknow: 'boolean?',
    online: 'boolean?',
    door: 'integer?',
    lastUnlockRecord_operationType: 'integer?',
    lastUnlockRecord_producer: 'text?',
    lastUnlockRecord_timestamp: 'integer?',
    lastUnlockRecord_type: 'integer?',
    lastUnlockRecord_userName: 'text?',
    lastUnlockRecord_currentUser: 'boolean?',
    lastUnlockRecord_userId: 'text?',
  },
} as const satisfies TableSchema;

/** Last known state of each lock. */
export class LockHomeDetailHelper extends TableHelper<typeof schema> {
  static readonly Schema = schema;

  constructor(current: CurrentDatabase) {
    super('LockHomeDetailHelper', schema, current);
  }

  save(detail: LockHomeDetailModel) {
    return this.attempt('save', () => this.table.upsert(detail), 'lockDetail');
  }

  /** Resolves with one row or none. */
  getLockHomeDetail(lockSn: string) {
    return this.attempt('getLockHomeDetail', () => this.table.list({ lockSn }));
  }

  delete(lockSn: string) {
    return this.attempt('delete', () => this.table.delete({ lockSn }));
  }
}
