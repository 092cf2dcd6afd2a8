import { Directory, File, Paths } from 'expo-file-system';
import { openDatabaseAsync } from 'expo-sqlite';
import type { SqlDatabase } from './database.types';
import { SerialDatabase } from './SerialDatabase';
import { storageKey } from './storageKey';
import { takingTurns } from './takingTurns';

/** Opens the file at that path in the app's documents, and creates it with its folder if need be. */
export async function openDatabase(path: string): Promise<SqlDatabase> {
  const { hex } = await storageKey('database_key', 32);
  const database = await openDatabaseAsync(path, undefined, Paths.document.uri);
  // A statement without arguments; in this form the key is used as it is, not derived from a phrase.
  await database.execAsync(`PRAGMA key = "x'${hex}'"`);
  return new SerialDatabase(
    {
      async run(sql, values = []) {
        await database.runAsync(sql, [...values]);
      },
      all: (sql, values = []) => database.getAllAsync(sql, [...values]),
      close: () => database.closeAsync(),
    },
    takingTurns(),
  );
}

/** Removes a closed database, if there is one, with the journals that SQLite may have left. */
export async function deleteDatabase(path: string): Promise<void> {
  for (const suffix of ['', '-journal', '-wal', '-shm']) {
    const file = new File(Paths.document, path + suffix);
    if (file.exists) {
      file.delete();
    }
  }
}

/** Removes a folder with every database in it. All of them are closed. */
export async function deleteDatabases(folder: string): Promise<void> {
  const directory = new Directory(Paths.document, folder);
  if (directory.exists) {
    directory.delete();
  }
}
