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

/** The history of temporary passwords. */
export class TempPwdHelper extends TableHelper<typeof schema> {
  static readonly Schema = schema;
  /** By their locks: the last ones of this run, whose rows may have found no room, or may have been cleared. */
  private readonly newest = new Map<string, RowOf<typeof schema>>();

  constructor(current: CurrentDatabase) {
    super('TempPwdHelper', schema, current);
  }

  /** Resolves with the stored row. */
  save(password: TempPwdModel) {
    return this.attempt('save', () => this.table.insertWithNewId(password), 'model');
  }

  /** The same for a password that is good whether or not the phone has room for its row. */
  async saveIfPossible(password: TempPwdModel) {
    // Why there is no row stands in the log.
    await this.save(password).catch(() => undefined);
    const row = this.table.toRow(password);
    this.newest.set(row.lockSn, row);
    return row;
  }

  /** The one that the lock's next password has to differ from. */
  async getNewest(lockSn: string) {
    return this.newest.get(lockSn) ?? (await this.getList(lockSn).catch(() => []))[0];
  }

  /** The newest first. */
  getList(lockSn: string) {
    return this.attempt('getList', () => this.table.list({ lockSn }, 'createTime'));
  }

  delete(lockSn: string) {
    return this.attempt('delete', () => this.table.delete({ lockSn }));
  }

  /** Forgets, for every lock, what was created before that moment and began before it. */
  deleteByDaysAgo(date: Date) {
    return this.attempt('deleteByDaysAgo', () =>
      this.table.delete({ createTime: { before: date }, effectiveTime: { before: date } }),
    );
  }

  getAllLocks() {
    return this.attempt('getAllLocks', () => this.table.list());
  }
}
