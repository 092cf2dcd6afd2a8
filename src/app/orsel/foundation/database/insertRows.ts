import type { SqlConnection } from '@platform/database.types';
import { toSql } from './sqlValues';
import type { TableSchema } from './TableSchema';

/**
 * Inserts all records with a single statement and a JSON argument, because each statement is a call to the
 * native module.
 */
export async function insertRows(
  connection: SqlConnection,
  { name, fields }: TableSchema,
  records: readonly object[],
  onConflict = '',
): Promise<void> {
  const columns = Object.entries(fields);
  const rows = records.map((record) =>
    columns.map(([field, type]) => {
      const value = toSql(Reflect.get(record, field));
      if (value === null && !type.endsWith('?')) {
        throw new Error(`${name} needs the field ${field}`);
      }
      return value;
    }),
  );
  const names = columns.map(([field]) => `"${field}"`);
  const values = columns.map((_, index) => `value ->> ${index}`);
  // "WHERE true" is needed: otherwise SQLite parses ON CONFLICT as a join condition.
  await connection.run(
    `INSERT INTO "${name}" (${names}) SELECT ${values} FROM json_each(?) WHERE true ${onConflict}`,
    [JSON.stringify(rows)],
  );
}
