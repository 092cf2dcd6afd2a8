import { Directory, File, Paths } from 'expo-file-system';
import { openDatabaseAsync, type SQLiteDatabase } from 'expo-sqlite';
import type { SqlDatabase } from './database.types';
import { encryptionKey } from './encryptionKey';
import { createMutex } from './mutex';
import { SerialDatabase } from './SerialDatabase';

/** Opens the database at `path` in the app's documents folder. Creates it if it doesn't exist. */
export async function openDatabase(path: string): Promise<SqlDatabase> {
  const database = await openEncrypted(path).catch((error: Error) => {
    if (!error.message.includes('not a database')) {
      throw error;
    }
    // The file is from a backup of another phone. It can't be decrypted: the key stayed on that phone.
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
  const { hex } = await encryptionKey('database_key');
  const database = await openDatabaseAsync(path, undefined, Paths.document.uri);
  try {
    const cipher = await database.getAllAsync('PRAGMA cipher_version');
    if (cipher.length === 0) {
      // SQLite without encryption ignores the key and would store plain text.
      throw new Error('This build contains no database encryption');
    }
    // PRAGMA accepts no bound values. In this form the key is used as is, without key derivation.
    await database.execAsync(`PRAGMA key = "x'${hex}'"`);
    // A wrong key causes an error only on the first read.
    await database.execAsync('SELECT count(*) FROM sqlite_master');
    return database;
  } catch (error) {
    await database.closeAsync();
    throw error;
  }
}

/** Endings of the temporary files that SQLite creates next to a database. */
const JOURNAL_SUFFIXES = ['-journal', '-wal', '-shm'];

/** Deletes a closed database and its journals, if they exist. */
export async function deleteDatabase(path: string): Promise<void> {
  for (const suffix of ['', ...JOURNAL_SUFFIXES]) {
    const file = new File(Paths.document, path + suffix);
    if (file.exists) {
      file.delete();
    }
  }
}

export async function listDatabases(folder: string): Promise<string[]> {
  const directory = new Directory(Paths.document, folder);
  const files = directory.exists ? directory.list().filter((entry) => entry instanceof File) : [];
  return files
    .map(({ name }) => name)
    .filter((name) => !JOURNAL_SUFFIXES.some((suffix) => name.endsWith(suffix)));
}
