import { DAOException } from '../errors/DAOException';
import { Log_W } from '../log/Log';
import { isCorruptionError } from './openUserDatabase';
import { type CurrentDatabase, Table } from './Table';
import type { TableSchema } from './TableSchema';

/** Base of the tables' accessors. Each works on whichever user's database is open when it is asked. */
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
   * Turns every failure, also that no database is open, into a DAOException that names the place. A
   * damaged file is mended first, and asked again.
   */
  protected async attempt<Result>(
    operation: string,
    work: () => Promise<Result>,
    record?: string,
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
      const message = `${this.name} ${operation} write is err ${record ? `, ${record} -> ` : ''}`;
      Log_W(message, error);
      throw new DAOException(DAOException.DAO_ERROR, message);
    }
  }
}
