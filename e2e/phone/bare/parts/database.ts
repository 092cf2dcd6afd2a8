import { sqlEngine } from '@platform/simulated/sqlEngine';
import { perWorld } from '@simulator/world/perWorld';
import type { Database, SqlValue, Statement } from 'sql.js';
import { Emitter, expoModule } from '../NativeModuleMock';

/** Databases by path. They survive a restart of the app. */
const databases = perWorld(() => new Map<string, Database>());

type Values = Record<string, SqlValue>;

/** Mocks expo-sqlite, which encrypts databases with SQLCipher (android/…/sqlite/SQLiteModule.kt). */
export const sqlite = expoModule('ExpoSQLite', ({ world }) => {
  const { files } = world.phone;

  class NativeDatabase extends Emitter {
    readonly opened: Promise<Database>;
    /** True after `PRAGMA key`. Without a key, SQLCipher wouldn't encrypt the data, so the mock throws. */
    hasKey = false;

    constructor(path: string) {
      super();
      this.opened = this.open(path);
    }

    private async open(path: string): Promise<Database> {
      const filePath = path.replace(/^file:\/\//, '');
      const existing = files.isFile(filePath) && databases(world).get(filePath);
      const { Database } = await sqlEngine();
      const database = existing || new Database();
      databases(world).set(filePath, database);
      // The file only shows that the database exists. Its data is in `databases`.
      files.write(filePath, new Uint8Array());
      return database;
    }

    async initAsync() {
      await this.opened;
    }

    async execAsync(sql: string) {
      // This statement only exists in SQLCipher, not in the database engine of this mock.
      if (sql.startsWith('PRAGMA key')) {
        this.hasKey = true;
      } else {
        this.requireKey(sql);
        (await this.opened).exec(sql);
      }
    }

    async prepareAsync(statement: NativeStatement, sql: string) {
      const isCipherQuery = sql === 'PRAGMA cipher_version';
      if (!isCipherQuery) {
        this.requireKey(sql);
      }
      const supportedSql = isCipherQuery ? "SELECT '4' AS cipher_version" : sql;
      statement.prepared = (await this.opened).prepare(supportedSql);
    }

    async closeAsync() {}

    private requireKey(sql: string) {
      if (!this.hasKey) {
        world.events.add({ kind: 'trouble', title: 'A database without its key', text: sql });
        throw new Error('file is not a database');
      }
    }
  }

  class NativeStatement extends Emitter {
    prepared?: Statement;
    private rows: SqlValue[][] = [];

    async runAsync(database: NativeDatabase, values: Values) {
      const { prepared } = this;
      this.rows = [];
      prepared?.bind(Object.values(values));
      while (prepared?.step()) {
        this.rows.push(prepared.get());
      }
      const changes = (await database.opened).getRowsModified();
      return { lastInsertRowId: 0, changes, firstRowValues: this.rows.shift() ?? [] };
    }

    async getAllAsync() {
      return this.rows.splice(0);
    }

    async getColumnNamesAsync() {
      return this.prepared?.getColumnNames() ?? [];
    }

    async resetAsync() {}

    async finalizeAsync() {
      this.prepared?.free();
    }
  }

  return {
    NativeDatabase,
    NativeStatement,
    // The app doesn't use this class.
    NativeSession: Emitter,
    ensureDatabasePathExistsAsync: async () => undefined,
  };
});
