import { CONSTANT } from '../constants/CONSTANT';
import type { CurrentDatabase } from './Table';
import { TableHelper } from './TableHelper';
import type { DraftOf, TableSchema } from './TableSchema';

const schema = {
  name: 'UserActionModel',
  primaryKey: 'id',
  fields: {
    id: 'text',
    /** An `ACTION_ID` of CONSTANT.USER_ACTION. */
    actionType: 'text',
    /** JSON text. */
    data: 'text?',
    timestamp: 'integer',
    status: 'integer',
  },
} as const satisfies TableSchema;

const { INIT, REPORTED } = CONSTANT.USER_ACTION.ACTION_STATUS;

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

  /** Those not reported yet, the newest first. */
  getDataByActionType(actionType: string) {
    return this.attempt('getDataByActionType', () =>
      this.table.list({ actionType, status: INIT }, 'timestamp'),
    );
  }

  /** Marks what happened before that time as reported. */
  updateStatus(actionType: string, time: number) {
    return this.attempt('updateStatus', () =>
      this.table.update({ actionType, timestamp: { before: time } }, { status: REPORTED }),
    );
  }

  getList() {
    return this.attempt('getList', () => this.table.list());
  }

  deleteAll() {
    return this.attempt('deleteAll', () => this.table.delete());
  }
}
