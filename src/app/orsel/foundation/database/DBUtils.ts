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

/**
 * Accessors ask for the open database each time, so they may be fetched before there is one. Whoever
 * uses them while it is being opened waits.
 */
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

/** A failure here must not keep the next user out. */
async function close(database: SqlDatabase | null) {
  try {
    await database?.close();
  } catch (error) {
    Log_W('DBUtils: the database could not be closed', error);
  }
}

/** Opening, closing and deleting never overlap, however quickly users sign in and out. */
const runExclusive = createMutex();

/** The database of the signed-in user. Each user has a file of their own; one is open at a time. */
export class DBUtils {
  static readonly schemaVersion = 27;
  /** The file last given to `init`, within the app's documents. None after a sign-out. */
  static realName: string | null = null;
  static realm: SqlDatabase | null = null;
  private static helpers = createHelpers();

  static getLockHelper = () => DBUtils.helpers.lock;
  static getLockDetailHelper = () => DBUtils.helpers.lockDetail;
  static getTempPwdHelper = () => DBUtils.helpers.tempPwd;
  static getUnlockRecordHelper = () => DBUtils.helpers.unlockRecord;
  static getCardDeviceInfoHelper = () => DBUtils.helpers.cardDeviceInfo;
  static getUserActionHelper = () => DBUtils.helpers.userAction;
  static getApiCacheHelper = () => DBUtils.helpers.apiCache;

  /** Opens the file of that name, the user's id, and closes whichever other one is open. */
  static init(name = 'default.realm'): Promise<void> {
    return runExclusive(async () => {
      if (!/^\w[\w.-]*$/.test(name)) {
        throw new Error('The database needs the name of a file, not a path');
      }
      const path = `${FOLDER}/${name}`;
      if (DBUtils.realm && DBUtils.realName === path) {
        return;
      }
      DBUtils.realName = path;
      await DBUtils.openFile(path);
    });
  }

  /** For whoever needs the user's file while it isn't open: there was no room, or it has been cleared. */
  static reopen(): Promise<SqlDatabase | null> {
    return runExclusive(
      async () => DBUtils.realm ?? (DBUtils.realName ? DBUtils.openFile(DBUtils.realName) : null),
    );
  }

  /**
   * Begins the user's file anew if a part of it is damaged: whoever reads that would fail, at this start
   * and at every other. It reads the whole file, so no first screen waits for it.
   */
  static repair(): Promise<void> {
    return runExclusive(async () => {
      const { realm, realName } = DBUtils;
      if (!realName || (realm && (await isDatabaseIntact(realm, schemas).catch(() => false)))) {
        return;
      }
      // A connection that has met a damaged page refuses all others too. Only a new one tells the truth.
      if (await isDatabaseIntact(await DBUtils.openFile(realName), schemas)) {
        return;
      }
      Log_W('DBUtils: the database is damaged and is begun anew');
      await close(DBUtils.release());
      await deleteDatabase(realName);
      await DBUtils.openFile(realName);
    });
  }

  /** Makes room: what all users have in their files goes, but for what the cloud has not heard of yet. */
  static deleteRealm(): Promise<void> {
    return runExclusive(async () => {
      await close(DBUtils.release());
      for (const name of await listDatabases(FOLDER)) {
        await clearUserDatabase(`${FOLDER}/${name}`, schemas, DBUtils.schemaVersion);
      }
    });
  }

  /** Removes the file of that name, which is closed: its user is gone for good. */
  static remove(name: string): Promise<void> {
    return runExclusive(() => deleteDatabase(`${FOLDER}/${name}`));
  }

  /** From now on every accessor fails, until the next `init`. The files stay. */
  static closeAllHelper(): Promise<void> {
    const open = DBUtils.release();
    DBUtils.realName = null;
    DBUtils.helpers = createHelpers();
    return runExclusive(async () => {
      await close(open);
      // An `init` that was still under way has opened this one.
      await close(DBUtils.release());
      DBUtils.realName = null;
    });
  }

  private static async openFile(path: string): Promise<SqlDatabase> {
    await close(DBUtils.release());
    const database = await openUserDatabase(path, schemas, DBUtils.schemaVersion);
    DBUtils.realm = database;
    return database;
  }

  private static release(): SqlDatabase | null {
    const open = DBUtils.realm;
    DBUtils.realm = null;
    return open;
  }
}
