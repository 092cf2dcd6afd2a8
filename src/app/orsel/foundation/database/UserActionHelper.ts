import { identity } from '../constants/identity';
import type { CurrentDatabase } from './Table';
import { TableHelper } from './TableHelper';
import type { DraftOf, TableSchema } from './TableSchema';

const schema = {
  name: 'UserActionModel',
  primaryKey: 'id',
  fields: {
    id: 'text',
    /** An `ACTION_ID` of identity.USER_ACTION. */
    actionType: 'text',
    /** JSON text. */
    data: 'text?',
    timestamp: 'integer',
    status: 'integer',
  },
} as const satisfies TableSchema;

const { INIT } = identity.USER_ACTION.ACTION_STATUS;

/** Uses of features that wait to be reported. */
export class UserActionHelper extends TableHelper<typeof schema> {
  static readonly Schema = schema;

  constructor(current: CurrentDatabase) {
    super('UserActionHelper', schema, current);
  }

  /** Resolves with the stored row. */
  save(action: DraftOf<typeof schema>) {
    return this.attempt('save', () => this.table.insertWithNewId(action), 'model');
  }

  /** Those not reported yet, the newest first. Older versions kept the others too. */
  getDataByActionType(actionType: string) {
    return this.attempt('getDataByActionType', () =>
      this.table.list({ actionType, status: INIT }, 'timestamp'),
    );
  }

  /** What happened before that time is reported. Nobody needs it any more, and there is one for each unlock. */
  updateStatus(actionType: string, time: number) {
    return this.attempt('updateStatus', () =>
      this.table.delete({ actionType, timestamp: { before: time } }),
    );
  }

  getList() {
    return this.attempt('getList', () => this.table.list());
  }

  deleteAll() {
    return this.attempt('deleteAll', () => this.table.delete());
  }
}
