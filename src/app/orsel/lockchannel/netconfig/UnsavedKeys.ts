import { Log_W } from '@orsel/foundation/log/Log';
import { Config } from '@orsel/foundation/session/Config';
import { openDatabase } from '@platform/database';
import type { SqlDatabase } from '@platform/database.types';
import type { CloudKeys } from './DeviceKeys';

const TABLE =
  'CREATE TABLE IF NOT EXISTS unsaved (owner, lockSn, keys, PRIMARY KEY (owner, lockSn))';

/**
 * The keys that were sent to locks and are not in the cloud yet, by the locks' serials. A lock that
 * holds keys takes no others, so they must survive whatever stops the app in between: they have a database
 * of their own, which nobody empties.
 */
export class UnsavedKeys {
  async find(lockSn: string): Promise<CloudKeys | undefined> {
    try {
      const [row] = await inDatabase((database) =>
        database.all<{ keys: string }>('SELECT keys FROM unsaved WHERE owner = ? AND lockSn = ?', [
          owner(),
          lockSn,
        ]),
      );
      // Only `put` writes there.
      return row && (JSON.parse(row.keys) as CloudKeys);
    } catch (error) {
      Log_W('The unsaved keys of a lock could not be read', error);
      return undefined;
    }
  }

  /** Without keys: forgets the lock's. Fails when the phone can't store that. */
  put(lockSn: string, keys: CloudKeys | undefined): Promise<void> {
    return inDatabase((database) =>
      keys
        ? database.run('REPLACE INTO unsaved VALUES (?, ?, ?)', [
            owner(),
            lockSn,
            JSON.stringify(keys),
          ])
        : database.run('DELETE FROM unsaved WHERE owner = ? AND lockSn = ?', [owner(), lockSn]),
    );
  }
}

const owner = () => String(Config.getInstance().getUserId());

async function inDatabase<Result>(work: (database: SqlDatabase) => Promise<Result>) {
  const database = await openDatabase('unsaved_lock_keys');
  try {
    await database.run(TABLE);
    return await work(database);
  } finally {
    await database.close();
  }
}
