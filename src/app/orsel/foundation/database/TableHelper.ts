import { DAOException } from '../errors/DAOException';
import { Log_W } from '../log/Log';
import { isCorruptionError } from './openUserDatabase';
import { type CurrentDatabase, Table } from './Table';
import type { TableSchema } from './TableSchema';

/** Base class for access to a table of the current user's database. */
export abstract class TableHelper<Schema extends TableSchema> {
  readonly TABLE_NAME: string;
  protected readonly table: Table<Schema>;

  constructor(
    private readonly name: string,
    schema: Schema,
    private readonly current: CurrentDatabase,
  ) {
    this.TABLE_NAME = schema.name;
    this.table = new Table(schema, current);
  }

  /**
   * Runs `work`. If the database is damaged, repairs it and tries again. `operation` and `recordName` only
   * appear in the error message.
   */
  protected async attempt<Result>(
    operation: string,
    work: () => Promise<Result>,
    recordName?: string,
  ): Promise<Result> {
    try {
      return await work().catch(async (error) => {
        if (!isCorruptionError(error)) {
          throw error;
        }
        await this.current.repair();
        return work();
      });
    } catch (error) {
      const message = `${this.name} ${operation} write is err ${recordName ? `, ${recordName} -> ` : ''}`;
      Log_W(message, error);
      throw new DAOException(DAOException.DAO_ERROR, message);
    }
  }
}
