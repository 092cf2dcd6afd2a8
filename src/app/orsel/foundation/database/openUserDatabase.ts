import { deleteDatabase, openDatabase } from '@platform/database';
import type { SqlDatabase, SqlValue } from '@platform/database.types';
import { Log_W } from '../log/Log';
import { insertRows } from './insertRows';
import { migrateRows } from './migrateRows';
import type { TableSchema } from './TableSchema';

/** SQLite's own words for a file that it can't read: damaged, or enciphered with a lost key. */
const CORRUPT_FILE_ERROR = /file is not a database|malformed/;
/** What a connection that has met a damaged page says to everything from then on. */
const BROKEN_CONNECTION_ERROR = /out of memory/;

/** Whether the file, or at least its connection, is of no more use. */
export const isCorruptionError = (failure: unknown) =>
  CORRUPT_FILE_ERROR.test(String(failure)) || BROKEN_CONNECTION_ERROR.test(String(failure));

/**
 * Opens a user's file with the present tables. In place of one that can't be read any more a fresh
 * one is opened: most of it comes from the cloud again, and the user could never sign in otherwise.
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
    Log_W('DBUtils: the database cannot be read and is begun anew', error);
    await deleteDatabase(path);
    return openWithTables(path, schemas, version);
  }
}

/** False when some page of it is damaged, or a table no longer what it was. This reads the whole file. */
export async function isDatabaseIntact(
  database: SqlDatabase,
  schemas: readonly TableSchema[],
): Promise<boolean> {
  try {
    const [check] = await database.all<{ quick_check: string }>('PRAGMA quick_check(1)');
    return check?.quick_check === 'ok' && (await hasTables(database, schemas));
  } catch (error) {
    if (!CORRUPT_FILE_ERROR.test(String(error))) {
      throw error;
    }
    return false;
  }
}

async function hasTables(database: SqlDatabase, schemas: readonly TableSchema[]) {
  const columns = await database.all<{ name: string }>(
    `SELECT "table".name || '.' || "column".name AS name
     FROM sqlite_schema AS "table", pragma_table_info("table".name) AS "column"`,
  );
  const known = new Set(columns.map(({ name }) => name));
  return schemas.every(({ name, fields }) =>
    Object.keys(fields).every((field) => known.has(`${name}.${field}`)),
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

/** Builds every table anew, with the rows of its older form where there is one. */
function rebuildTables(
  database: SqlDatabase,
  schemas: readonly TableSchema[],
  version: number,
  from: number,
) {
  return database.transaction(async (connection) => {
    const stored = await connection.all<{ name: string }>('SELECT name FROM sqlite_schema');
    for (const schema of schemas) {
      const oldRows = stored.some(({ name }) => name === schema.name)
        ? await connection.all<Record<string, SqlValue>>(`SELECT * FROM "${schema.name}"`)
        : [];
      await connection.run(`DROP TABLE IF EXISTS "${schema.name}"`);
      await connection.run(`CREATE TABLE "${schema.name}" (${columnDefinitions(schema)})`);
      await insertRows(connection, schema, migrateRows(schema, oldRows, from));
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
