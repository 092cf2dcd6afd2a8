import { deleteDatabase, openDatabase } from '@platform/database';
import type { SqlDatabase, SqlValue } from '@platform/database.types';
import { Log_W } from '../log/Log';
import { insertRows } from './insertRows';
import { migrateRows } from './migrateRows';
import type { TableSchema } from './TableSchema';

/**
 * SQLite errors for a damaged file. They also occur if the phone has lost the key of the encrypted database.
 */
const CORRUPT_FILE_ERROR = /file is not a database|malformed/;
/** SQLite error for every query after a connection has read a damaged page. */
const BROKEN_CONNECTION_ERROR = /out of memory/;

export const isCorruptionError = (error: unknown) =>
  CORRUPT_FILE_ERROR.test(String(error)) || BROKEN_CONNECTION_ERROR.test(String(error));

/**
 * Opens a user's database and updates its tables. Replaces an unreadable file with an empty one: otherwise
 * the user could never sign in again, and the cloud has most of the data.
 */
export async function openUserDatabase(
  path: string,
  schemas: readonly TableSchema[],
  version: number,
): Promise<SqlDatabase> {
  try {
    return await openWithTables(path, schemas, version);
  } catch (error) {
    if (!CORRUPT_FILE_ERROR.test(String(error))) {
      throw error;
    }
    Log_W('DBUtils: the database could not be read and will be replaced', error);
    await deleteDatabase(path);
    return openWithTables(path, schemas, version);
  }
}

/**
 * Reads the whole file. Also checks the columns, because `quick_check` doesn't notice a damaged column name.
 * Rejects if the connection is unusable: the file may still be intact.
 */
export async function isDatabaseIntact(
  database: SqlDatabase,
  schemas: readonly TableSchema[],
): Promise<boolean> {
  try {
    const [check] = await database.all<{ quick_check: string }>('PRAGMA quick_check(1)');
    return check?.quick_check === 'ok' && (await hasAllColumns(database, schemas));
  } catch (error) {
    if (!CORRUPT_FILE_ERROR.test(String(error))) {
      throw error;
    }
    return false;
  }
}

async function hasAllColumns(database: SqlDatabase, schemas: readonly TableSchema[]) {
  const columns = await database.all<{ name: string }>(
    `SELECT "table".name || '.' || "column".name AS name
     FROM sqlite_schema AS "table", pragma_table_info("table".name) AS "column"`,
  );
  const existing = new Set(columns.map(({ name }) => name));
  return schemas.every(({ name, fields }) =>
    Object.keys(fields).every((field) => existing.has(`${name}.${field}`)),
  );
}

async function openWithTables(path: string, schemas: readonly TableSchema[], version: number) {
  const database = await openDatabase(path);
  try {
    const [stored] = await database.all<{ user_version: number }>('PRAGMA user_version');
    if (!stored || stored.user_version < version) {
      await rebuildTables(database, schemas, version, stored?.user_version ?? 0);
    }
    return database;
  } catch (error) {
    await database.close();
    throw error;
  }
}

/** Creates all tables again and migrates their rows. */
function rebuildTables(
  database: SqlDatabase,
  schemas: readonly TableSchema[],
  version: number,
  fromVersion: number,
) {
  return database.transaction(async (connection) => {
    const stored = await connection.all<{ name: string }>('SELECT name FROM sqlite_schema');
    for (const schema of schemas) {
      const oldRows = stored.some(({ name }) => name === schema.name)
        ? await connection.all<Record<string, SqlValue>>(`SELECT * FROM "${schema.name}"`)
        : [];
      await connection.run(`DROP TABLE IF EXISTS "${schema.name}"`);
      await connection.run(`CREATE TABLE "${schema.name}" (${columnDefinitions(schema)})`);
      await insertRows(connection, schema, migrateRows(schema, oldRows, fromVersion));
    }
    await connection.run(`PRAGMA user_version = ${version}`);
  });
}

function columnDefinitions({ fields, primaryKey }: TableSchema): string {
  const columns = Object.entries(fields).map(([field, type]) => {
    const key = field === primaryKey ? 'PRIMARY KEY' : '';
    return `"${field}" ${type.startsWith('text') ? 'TEXT' : 'INTEGER'} ${key}`;
  });
  return columns.join();
}
