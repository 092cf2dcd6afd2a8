import type { CurrentDatabase } from './Table';
import { TableHelper } from './TableHelper';
import type { RowOf, TableSchema } from './TableSchema';
import type { TempPwdModel } from './TempPwdModel';

const schema = {
  name: 'TempPwdModel',
  primaryKey: 'id',
  fields: {
    id: 'text',
    userId: 'text',
    lockSn: 'text',
    tempPwd: 'text',
    randomB: 'integer',
    counter: 'text',
    duration: 'integer',
    extend: 'text',
    effectiveTime: 'date',
    createTime: 'date',
    timeLimit: 'text',
    tempPwdType: 'integer',
    inputPwd: 'boolean?',
  },
} as const satisfies TableSchema;

/** History of temporary passwords. */
export class TempPwdHelper extends TableHelper<typeof schema> {
  static readonly Schema = schema;
  /**
   * The last password created for each lock since the app started. `getNewest` needs it even if the disk was
   * full or the history was cleared.
   */
  private readonly newest = new Map<string, RowOf<typeof schema>>();

  constructor(current: CurrentDatabase) {
    super('TempPwdHelper', schema, current);
  }

  save(password: TempPwdModel) {
    return this.attempt('save', () => this.table.insertWithNewId(password), 'model');
  }

  /** Like `save`, but ignores storage errors: the password works even if it isn't in the history. */
  async saveIfPossible(password: TempPwdModel) {
    // `save` has logged the error.
    await this.save(password).catch(() => undefined);
    const row = this.table.toRow(password);
    this.newest.set(row.lockSn, row);
    return row;
  }

  /** Returns the lock's last password. The sequence number `randomB` of the next one depends on it. */
  async getNewest(lockSn: string) {
    return this.newest.get(lockSn) ?? (await this.getList(lockSn).catch(() => []))[0];
  }

  /** Newest first. */
  getList(lockSn: string) {
    return this.attempt('getList', () => this.table.list({ lockSn }, 'createTime'));
  }

  delete(lockSn: string) {
    return this.attempt('delete', () => this.table.delete({ lockSn }));
  }

  /** For all locks, deletes the passwords that were created and became valid before `date`. */
  deleteByDaysAgo(date: Date) {
    return this.attempt('deleteByDaysAgo', () =>
      this.table.delete({ createTime: { before: date }, effectiveTime: { before: date } }),
    );
  }

  /** Returns the passwords of all locks. */
  getAllLocks() {
    return this.attempt('getAllLocks', () => this.table.list());
  }
}
