import type { SqlConnection } from '@platform/database.types';
import { toSql } from './sqlValues';
import type { TableSchema } from './TableSchema';

/**
 * Stores any number of records with one statement. They travel as one JSON argument; a statement
 * for each would cross to the native part and back every time.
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
  // Without its WHERE, SQLite would read the conflict clause as that of a join.
  await connection.run(
    `INSERT INTO "${name}" (${names}) SELECT ${values} FROM json_each(?) WHERE true ${onConflict}`,
    [JSON.stringify(rows)],
  );
}
