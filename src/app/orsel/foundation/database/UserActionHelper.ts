import { identity } from '../constants/identity';
import type { CurrentDatabase } from './Table';
import { TableHelper } from './TableHelper';
import type { DraftOf, TableSchema } from './TableSchema';

const schema = {
  name: 'UserActionModel',
  primaryKey: 'id',
  fields: {
    id: 'text',
    /** One of `identity.USER_ACTION.ACTION_ID`. */
    actionType: 'text',
    /** JSON. */
    data: 'text?',
    timestamp: 'integer',
    status: 'integer',
  },
} as const satisfies TableSchema;

const { INIT } = identity.USER_ACTION.ACTION_STATUS;

/** Usage statistics that have not been reported to the cloud yet. */
export class UserActionHelper extends TableHelper<typeof schema> {
  static readonly Schema = schema;

  constructor(current: CurrentDatabase) {
    super('UserActionHelper', schema, current);
  }

  save(action: DraftOf<typeof schema>) {
    return this.attempt('save', () => this.table.insertWithNewId(action), 'model');
  }

  /** Newest first. Filters by status, because older versions also kept reported actions. */
  getDataByActionType(actionType: string) {
    return this.attempt('getDataByActionType', () =>
      this.table.list({ actionType, status: INIT }, 'timestamp'),
    );
  }

  /** Despite its name, deletes the actions before `time`, because they have been reported. */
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
