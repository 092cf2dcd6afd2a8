import type { SqlDatabase, SqlValue } from '@platform/database.types';
import { createUuidV1 } from './createUuidV1';
import { insertRows } from './insertRows';
import { fromSql, toSql } from './sqlValues';
import type { DraftOf, FieldType, RowOf, TableSchema } from './TableSchema';

/** The signed-in user's. */
export interface CurrentDatabase {
  /** The one that is open at the moment of asking, or else the one that is being opened. */
  get(): SqlDatabase | null | Promise<SqlDatabase | null>;
  /** Makes a damaged one usable again. */
  repair(): Promise<void>;
}

/** What each field equals or, given as `{ before }`, what it lies strictly below. */
type Condition<Schema extends TableSchema> = {
  readonly [Field in keyof Schema['fields']]?:
    | RowOf<Schema>[Field]
    | { readonly before: RowOf<Schema>[Field] };
};

/** Reads and writes one table of whichever database is open. Each operation is all or nothing. */
export class Table<Schema extends TableSchema> {
  private readonly fields: readonly (readonly [string, FieldType])[];

  constructor(
    private readonly schema: Schema,
    private readonly current: CurrentDatabase,
  ) {
    this.fields = Object.entries(schema.fields);
  }

  async insert(records: readonly DraftOf<Schema>[]): Promise<void> {
    await insertRows(await this.database(), this.schema, records);
  }

  /** Gives the record a new id, also when it has one: saved twice, it makes two rows. */
  async insertWithNewId(record: DraftOf<Schema> & { id?: string | null }): Promise<RowOf<Schema>> {
    record.id = createUuidV1();
    await this.insert([record]);
    return this.toRow(record);
  }

  /** A row with the same key keeps the fields that the record doesn't carry. */
  async upsert(record: DraftOf<Schema>): Promise<void> {
    const carried = Object.keys(this.schema.fields).filter((field) => record[field] !== undefined);
    const changes = carried.map((field) => `"${field}" = excluded."${field}"`);
    const onConflict = `ON CONFLICT ("${this.schema.primaryKey}") DO UPDATE SET ${changes}`;
    await insertRows(await this.database(), this.schema, [record], onConflict);
  }

  async replaceAll(records: readonly DraftOf<Schema>[]): Promise<void> {
    const database = await this.database();
    await database.transaction(async (connection) => {
      await connection.run(`DELETE FROM "${this.schema.name}"`);
      await insertRows(connection, this.schema, records);
    });
  }

  /** In the order in which they were stored, or the newest first by the field that tells. */
  async list(
    where: Condition<Schema> = {},
    newestFirst?: keyof Schema['fields'],
  ): Promise<RowOf<Schema>[]> {
    const { text, values } = buildWhere(where);
    const order = newestFirst ? `"${String(newestFirst)}" DESC, rowid DESC` : 'rowid';
    const database = await this.database();
    const rows = await database.all(
      `SELECT * FROM "${this.schema.name}" ${text} ORDER BY ${order}`,
      values,
    );
    return rows.map((row) => this.toRow(row));
  }

  async delete(where: Condition<Schema> = {}): Promise<void> {
    const { text, values } = buildWhere(where);
    const database = await this.database();
    await database.run(`DELETE FROM "${this.schema.name}" ${text}`, values);
  }

  private async database(): Promise<SqlDatabase> {
    const database = await this.current.get();
    if (!database) {
      throw new Error('No user database is open');
    }
    return database;
  }

  /** What the table keeps of it, as it is read again. */
  toRow(source: object): RowOf<Schema> {
    const row: Record<string, unknown> = {};
    for (const [field, type] of this.fields) {
      row[field] = fromSql(type, toSql(Reflect.get(source, field)));
    }
    // The conversions and the type come from the same schema.
    return row as RowOf<Schema>;
  }
}

function buildWhere(where: object): { text: string; values: SqlValue[] } {
  const tests: string[] = [];
  const values: SqlValue[] = [];
  for (const [field, wanted] of Object.entries(where)) {
    const isUpperBound = typeof wanted === 'object' && wanted !== null && 'before' in wanted;
    tests.push(`"${field}" ${isUpperBound ? '<' : '='} ?`);
    values.push(toSql(isUpperBound ? wanted.before : wanted));
  }
  return { text: tests.length > 0 ? `WHERE ${tests.join(' AND ')}` : '', values };
}
