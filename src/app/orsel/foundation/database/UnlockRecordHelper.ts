import type { CurrentDatabase } from './Table';
import { TableHelper } from './TableHelper';
import type { DraftOf, TableSchema } from './TableSchema';

const schema = {
  name: 'UnlockRecordModel',
  primaryKey: 'id',
  fields: {
    id: 'text',
    lockId: 'text',
    userId: 'text',
    userName: 'text',
    userAvatar: 'text',
    timestamp: 'date',
    content: 'text',
    title: 'text',
  },
} as const satisfies TableSchema;

/** Not used at present. */
export class UnlockRecordHelper extends TableHelper<typeof schema> {
  static readonly Schema = schema;

  constructor(current: CurrentDatabase) {
    super('UnlockRecordHelper', schema, current);
  }

  save(record: DraftOf<typeof schema>) {
    return this.attempt('save', () => this.table.insertWithNewId(record), 'model');
  }
}
