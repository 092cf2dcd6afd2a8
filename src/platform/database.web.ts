import type { SqlDatabase } from './database.types';
import { createMutex } from './mutex';
import { SerialDatabase } from './SerialDatabase';
import { databaseFiles, databaseKey } from './simulated/databaseFiles';
import { SqlFile } from './simulated/SqlFile';

export async function openDatabase(path: string): Promise<SqlDatabase> {
  const key = databaseKey(path);
  // Imported on demand: the SQL engine is large and not needed before sign-in.
  const [{ sqlEngine }, bytes] = await Promise.all([
    import('./simulated/sqlEngine'),
    databaseFiles().read(key),
  ]);
  const { Database } = await sqlEngine();
  const runExclusive = createMutex();
  // `SqlFile` needs the same mutex, to save the file between two transactions.
  return new SerialDatabase(new SqlFile(new Database(bytes), key, runExclusive), runExclusive);
}

export function deleteDatabase(path: string): Promise<void> {
  return databaseFiles().remove(databaseKey(path));
}

export function listDatabases(folder: string): Promise<string[]> {
  return databaseFiles().listNames(databaseKey(folder));
}
