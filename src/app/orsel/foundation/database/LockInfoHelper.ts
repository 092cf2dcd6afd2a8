import type { LockInfoModel } from './LockInfoModel';
import type { CurrentDatabase } from './Table';
import { TableHelper } from './TableHelper';
import type { TableSchema } from './TableSchema';

const schema = {
  name: 'LockInfoModel',
  primaryKey: 'id',
  fields: {
    id: 'integer',
    name: 'text?',
    lockSn: 'text',
    status: 'integer?',
    power: 'integer?',
    powerUnknow: 'boolean?',
    online: 'boolean?',
    battery: 'integer?',
    showType: 'integer?',
    mobiles: 'text?',
    lastUpdateTime: 'integer?',
    connectType: 'integer?',
    D1Lock: 'boolean?',
    master: 'boolean?',
    deviceModel: 'text?',
  },
} as const satisfies TableSchema;

/** The cached list of locks for the older home screen. */
export class LockInfoHelper extends TableHelper<typeof schema> {
  static readonly Schema = schema;

  constructor(current: CurrentDatabase) {
    super('LockInfoHelper', schema, current);
  }

  save(lock: LockInfoModel) {
    return this.attempt('save', () => this.table.upsert(lock), 'lockModel');
  }

  deleteAll() {
    return this.attempt('deleteAll', () => this.table.delete());
  }

  getList() {
    return this.attempt('getList', () => this.table.list());
  }
}
