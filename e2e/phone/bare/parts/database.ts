import { sqlEngine } from '@platform/simulated/sqlEngine';
import { perWorld } from '@simulator/world/perWorld';
import type { Database, SqlValue, Statement } from 'sql.js';
import { Emitter, expoModule } from '../NativeModuleMock';

/** By path. They stay when the app ends. */
const databases = perWorld(() => new Map<string, Database>());

type Values = Record<string, SqlValue>;

/** expo-sqlite, built with SQLCipher: android/…/sqlite/SQLiteModule.kt. */
export const sqlite = expoModule('ExpoSQLite', ({ world }) => {
  const { files } = world.phone;

  class NativeDatabase extends Emitter {
    readonly opened: Promise<Database>;
    /** Whatever is read or written before that, SQLite does in the clear. */
    hasKey = false;

    constructor(path: string) {
      super();
      this.opened = this.open(path);
    }

    private async open(path: string): Promise<Database> {
      const place = path.replace(/^file:\/\//, '');
      const kept = files.isFile(place) && databases(world).get(place);
      const { Database } = await sqlEngine();
      const database = kept || new Database();
      databases(world).set(place, database);
      files.write(place, new Uint8Array());
      return database;
    }

    async initAsync() {
      await this.opened;
    }

    async execAsync(sql: string) {
      // Only the cipher knows this one.
      if (sql.startsWith('PRAGMA key')) {
        this.hasKey = true;
      } else {
        this.refuseWithoutKey(sql);
        (await this.opened).exec(sql);
      }
    }

    async prepareAsync(statement: NativeStatement, sql: string) {
      const isAboutCipher = sql === 'PRAGMA cipher_version';
      if (!isAboutCipher) {
        this.refuseWithoutKey(sql);
      }
      const known = isAboutCipher ? "SELECT '4' AS cipher_version" : sql;
      statement.prepared = (await this.opened).prepare(known);
    }

    async closeAsync() {}

    private refuseWithoutKey(sql: string) {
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
    NativeSession: Emitter,
    ensureDatabasePathExistsAsync: async () => undefined,
  };
});
