import { Directory, File, Paths } from 'expo-file-system';
import { openDatabaseAsync, type SQLiteDatabase } from 'expo-sqlite';
import type { SqlDatabase } from './database.types';
import { createMutex } from './mutex';
import { SerialDatabase } from './SerialDatabase';
import { storageKey } from './storageKey';

/** Opens the file at that path in the app's documents, and creates it with its folder if need be. */
export async function openDatabase(path: string): Promise<SqlDatabase> {
  const database = await openEncrypted(path).catch((error: Error) => {
    if (!error.message.includes('not a database')) {
      throw error;
    }
    // The file has come from another phone, whose key stayed there: nobody can read it any more.
    return deleteDatabase(path).then(() => openEncrypted(path));
  });
  return new SerialDatabase(
    {
      async run(sql, values = []) {
        await database.runAsync(sql, [...values]);
      },
      all: (sql, values = []) => database.getAllAsync(sql, [...values]),
      close: () => database.closeAsync(),
    },
    createMutex(),
  );
}

async function openEncrypted(path: string): Promise<SQLiteDatabase> {
  const { hex } = await storageKey('database_key');
  const database = await openDatabaseAsync(path, undefined, Paths.document.uri);
  try {
    const cipher = await database.getAllAsync('PRAGMA cipher_version');
    if (cipher.length === 0) {
      // SQLite itself takes a key without a word, and then writes in the clear.
      throw new Error('This build has no cipher for its databases');
    }
    // A statement without arguments; in this form the key is used as it is, not derived from a phrase.
    await database.execAsync(`PRAGMA key = "x'${hex}'"`);
    // Only the first reading shows whether the key fits.
    await database.execAsync('SELECT count(*) FROM sqlite_master');
    return database;
  } catch (error) {
    await database.closeAsync();
    throw error;
  }
}

/** What SQLite may leave beside a database. */
const JOURNAL_SUFFIXES = ['-journal', '-wal', '-shm'];

/** Removes a closed database, if there is one, with its journals. */
export async function deleteDatabase(path: string): Promise<void> {
  for (const suffix of ['', ...JOURNAL_SUFFIXES]) {
    const file = new File(Paths.document, path + suffix);
    if (file.exists) {
      file.delete();
    }
  }
}

/** The names of the databases in a folder, which need not be there yet. */
export async function listDatabases(folder: string): Promise<string[]> {
  const directory = new Directory(Paths.document, folder);
  const files = directory.exists ? directory.list().filter((entry) => entry instanceof File) : [];
  return files
    .map(({ name }) => name)
    .filter((name) => !JOURNAL_SUFFIXES.some((end) => name.endsWith(end)));
}
