import type { SqlDatabase } from './database.types';
import { takingTurns } from './mutex';
import { SerialDatabase } from './SerialDatabase';
import { databaseFiles, placeOf } from './simulated/databaseFiles';
import { SqlFile } from './simulated/SqlFile';

export async function openDatabase(path: string): Promise<SqlDatabase> {
  const place = placeOf(path);
  // The engine is a bundle of its own: nobody waits for it before signing in.
  const [{ sqlEngine }, bytes] = await Promise.all([
    import('./simulated/sqlEngine'),
    databaseFiles().read(place),
  ]);
  const { Database } = await sqlEngine();
  const inTurn = takingTurns();
  return new SerialDatabase(new SqlFile(new Database(bytes), place, inTurn), inTurn);
}

export function deleteDatabase(path: string): Promise<void> {
  return databaseFiles().remove(placeOf(path));
}

export function databasesIn(folder: string): Promise<string[]> {
  return databaseFiles().namesIn(placeOf(folder));
}
