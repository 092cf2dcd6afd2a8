import type { SqlDatabase, SqlValue } from '@platform/database.types';
import { createUuidV1 } from './createUuidV1';
import { insertRows } from './insertRows';
import { fromSql, toSql } from './sqlValues';
import type { DraftOf, FieldType, RowOf, TableSchema } from './TableSchema';

/** Access to the signed-in user's database. */
export interface CurrentDatabase {
  /** The open database, or a promise while it is opening. Null if no user is signed in. */
  get(): SqlDatabase | null | Promise<SqlDatabase | null>;
  /** Replaces a damaged database. */
  repair(): Promise<void>;
}

/** The value that each field must have. `{ before: x }` matches smaller values. */
type Condition<Schema extends TableSchema> = {
  readonly [Field in keyof Schema['fields']]?:
    | RowOf<Schema>[Field]
    | { readonly before: RowOf<Schema>[Field] };
};

/** Reads and writes one table of the current database. Each operation succeeds or fails as a whole. */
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

  /** Always gives `record` a new ID, so saving it twice creates two rows. */
  async insertWithNewId(record: DraftOf<Schema> & { id?: string | null }): Promise<RowOf<Schema>> {
    record.id = createUuidV1();
    await this.insert([record]);
    return this.toRow(record);
  }

  /** Inserts a row, or updates the one with the same key. Fields missing from `record` keep their values. */
  async upsert(record: DraftOf<Schema>): Promise<void> {
    const givenFields = Object.keys(this.schema.fields).filter(
      (field) => record[field] !== undefined,
    );
    const assignments = givenFields.map((field) => `"${field}" = excluded."${field}"`);
    const onConflict = `ON CONFLICT ("${this.schema.primaryKey}") DO UPDATE SET ${assignments}`;
    await insertRows(await this.database(), this.schema, [record], onConflict);
  }

  async replaceAll(records: readonly DraftOf<Schema>[]): Promise<void> {
    const database = await this.database();
    await database.transaction(async (connection) => {
      await connection.run(`DELETE FROM "${this.schema.name}"`);
      await insertRows(connection, this.schema, records);
    });
  }

  /** Sorted by insertion order, or by `dateField` with the newest first. */
  async list(
    where: Condition<Schema> = {},
    dateField?: keyof Schema['fields'],
  ): Promise<RowOf<Schema>[]> {
    const { text, values } = buildWhere(where);
    const order = dateField ? `"${String(dateField)}" DESC, rowid DESC` : 'rowid';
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

  /**
   * Returns the record as the table would return it: without unknown fields, and with null for missing ones.
   */
  toRow(source: object): RowOf<Schema> {
    const row: Record<string, unknown> = {};
    for (const [field, type] of this.fields) {
      row[field] = fromSql(type, toSql(Reflect.get(source, field)));
    }
    return row as RowOf<Schema>;
  }
}

function buildWhere(where: object): { text: string; values: SqlValue[] } {
  const conditions: string[] = [];
  const values: SqlValue[] = [];
  for (const [field, condition] of Object.entries(where)) {
    const isUpperBound =
      typeof condition === 'object' && condition !== null && 'before' in condition;
    conditions.push(`"${field}" ${isUpperBound ? '<' : '='} ?`);
    values.push(toSql(isUpperBound ? condition.before : condition));
  }
  return { text: conditions.length > 0 ? `WHERE ${conditions.join(' AND ')}` : '', values };
}
