import { deleteDatabase, listDatabases } from '@platform/database';
import type { SqlDatabase } from '@platform/database.types';
import { createMutex } from '@platform/mutex';
import { Log_W } from '../log/Log';
import { ApiCacheHelper } from './ApiCacheHelper';
import { CardDeviceInfoHelper } from './CardDeviceInfoHelper';
import { clearUserDatabase } from './clearUserDatabase';
import { LockHomeDetailHelper } from './LockHomeDetailHelper';
import { LockInfoHelper } from './LockInfoHelper';
import { isDatabaseIntact, openUserDatabase } from './openUserDatabase';
import type { CurrentDatabase } from './Table';
import { TempPwdHelper } from './TempPwdHelper';
import { UnlockRecordHelper } from './UnlockRecordHelper';
import { UserActionHelper } from './UserActionHelper';

/** In this file, "realm" means a user's SQLite database. */
const FOLDER = 'realm';

const schemas = [
  LockInfoHelper.Schema,
  LockHomeDetailHelper.Schema,
  TempPwdHelper.Schema,
  UnlockRecordHelper.Schema,
  CardDeviceInfoHelper.Schema,
  UserActionHelper.Schema,
  ApiCacheHelper.Schema,
];

/** The helpers look up the database on each call, so callers can get a helper before the database is open. */
function createHelpers() {
  const current: CurrentDatabase = {
    get: () => DBUtils.realm ?? DBUtils.reopen(),
    repair: () => DBUtils.repair(),
  };
  return {
    lock: new LockInfoHelper(current),
    lockDetail: new LockHomeDetailHelper(current),
    tempPwd: new TempPwdHelper(current),
    unlockRecord: new UnlockRecordHelper(current),
    cardDeviceInfo: new CardDeviceInfoHelper(current),
    userAction: new UserActionHelper(current),
    apiCache: new ApiCacheHelper(current),
  };
}

/** Only logs errors: a failed close must not prevent the next user from signing in. */
async function close(database: SqlDatabase | null) {
  try {
    await database?.close();
  } catch (error) {
    Log_W('DBUtils: the database could not be closed', error);
  }
}

/** Keeps operations from overlapping when users sign in and out quickly. */
const runExclusive = createMutex();

/** The signed-in user's database. Each user has their own file; only one is open at a time. */
export class DBUtils {
  static readonly schemaVersion = 27;
  /** The realm's name: the path of the user's file in the documents folder. Null after a sign-out. */
  static realName: string | null = null;
  /** The open database. Despite its name, it is an SQLite database. */
  static realm: SqlDatabase | null = null;
  private static helpers = createHelpers();

  static getLockHelper = () => DBUtils.helpers.lock;
  static getLockDetailHelper = () => DBUtils.helpers.lockDetail;
  static getTempPwdHelper = () => DBUtils.helpers.tempPwd;
  static getUnlockRecordHelper = () => DBUtils.helpers.unlockRecord;
  static getCardDeviceInfoHelper = () => DBUtils.helpers.cardDeviceInfo;
  static getUserActionHelper = () => DBUtils.helpers.userAction;
  static getApiCacheHelper = () => DBUtils.helpers.apiCache;

  /** Opens the database of a user and closes any other. `name`: the user's ID. */
  static init(name = 'default.realm'): Promise<void> {
    return runExclusive(async () => {
      if (!/^\w[\w.-]*$/.test(name)) {
        throw new Error('The database name must be a file name, not a path');
      }
      const path = `${FOLDER}/${name}`;
      if (DBUtils.realm && DBUtils.realName === path) {
        return;
      }
      DBUtils.realName = path;
      await DBUtils.openFile(path);
    });
  }

  /**
   * Reopens the user's database if it is closed, for example after `deleteRealm` or when the disk was full.
   */
  static reopen(): Promise<SqlDatabase | null> {
    return runExclusive(
      async () => DBUtils.realm ?? (DBUtils.realName ? DBUtils.openFile(DBUtils.realName) : null),
    );
  }

  /**
   * Replaces the user's database with an empty one if it is damaged. Reads the whole file, so call it only
   * after the first screen has appeared.
   */
  static repair(): Promise<void> {
    return runExclusive(async () => {
      const { realm, realName } = DBUtils;
      if (!realName || (realm && (await isDatabaseIntact(realm, schemas).catch(() => false)))) {
        return;
      }
      // After an error, the old connection fails for intact pages too. Check again with a new one.
      if (await isDatabaseIntact(await DBUtils.openFile(realName), schemas)) {
        return;
      }
      Log_W('DBUtils: the database is damaged and will be replaced');
      await close(DBUtils.detach());
      await deleteDatabase(realName);
      await DBUtils.openFile(realName);
    });
  }

  /** Frees disk space: deletes the data of all users, except for requests that have not been sent yet. */
  static deleteRealm(): Promise<void> {
    return runExclusive(async () => {
      await close(DBUtils.detach());
      for (const name of await listDatabases(FOLDER)) {
        await clearUserDatabase(`${FOLDER}/${name}`, schemas, DBUtils.schemaVersion);
      }
    });
  }

  /** Deletes the file of a user whose account no longer exists. The file must be closed. */
  static remove(name: string): Promise<void> {
    return runExclusive(() => deleteDatabase(`${FOLDER}/${name}`));
  }

  /** Closes the database and keeps the files. All helpers fail until the next `init`. */
  static closeAllHelper(): Promise<void> {
    // The user's data is unavailable at once, even if other operations are still running.
    const database = DBUtils.detach();
    DBUtils.realName = null;
    // The old helpers cache data of the user.
    DBUtils.helpers = createHelpers();
    return runExclusive(async () => {
      await close(database);
      // An `init` that was still running may have opened another database.
      await close(DBUtils.detach());
      DBUtils.realName = null;
    });
  }

  private static async openFile(path: string): Promise<SqlDatabase> {
    await close(DBUtils.detach());
    const database = await openUserDatabase(path, schemas, DBUtils.schemaVersion);
    DBUtils.realm = database;
    return database;
  }

  /** Makes the open database unavailable to the helpers and returns it. The caller must close it. */
  private static detach(): SqlDatabase | null {
    const database = DBUtils.realm;
    DBUtils.realm = null;
    return database;
  }
}
