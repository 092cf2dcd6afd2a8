import { Log_W } from '@orsel/foundation/log/Log';
import { Config } from '@orsel/foundation/session/Config';
import { openDatabase } from '@platform/database';
import type { SqlDatabase } from '@platform/database.types';
import type { CloudKeys } from './DeviceKeys';

const TABLE =
  'CREATE TABLE IF NOT EXISTS unsaved (owner, lockSn, keys, PRIMARY KEY (owner, lockSn))';

/**
 * Stores the keys of a lock until they are saved in the cloud. A lock accepts keys only once, so they must
 * survive a crash or a sign-out.
 */
export class UnsavedKeys {
  async find(lockSn: string): Promise<CloudKeys | undefined> {
    try {
      const [row] = await withDatabase((database) =>
        database.all<{ keys: string }>('SELECT keys FROM unsaved WHERE owner = ? AND lockSn = ?', [
          owner(),
          lockSn,
        ]),
      );
      return row && (JSON.parse(row.keys) as CloudKeys);
    } catch (error) {
      Log_W('The unsaved keys of a lock could not be read', error);
      return undefined;
    }
  }

  /**
   * Stores the keys of a lock, or deletes them if `keys` is undefined. Rejects if the phone can't store them.
   */
  put(lockSn: string, keys: CloudKeys | undefined): Promise<void> {
    return withDatabase((database) =>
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

async function withDatabase<Result>(work: (database: SqlDatabase) => Promise<Result>) {
  const database = await openDatabase('unsaved_lock_keys');
  try {
    await database.run(TABLE);
    return await work(database);
  } finally {
    await database.close();
  }
}
