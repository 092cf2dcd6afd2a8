import type { SqlConnection, SqlDatabase, SqlValue } from './database.types';
import type { RunExclusive } from './mutex';

export interface SqlEngine extends SqlConnection {
  close(): Promise<void>;
}

/** Keeps other work out of a transaction that waits for something. */
export class SerialDatabase implements SqlDatabase {
  constructor(
    private readonly engine: SqlEngine,
    private readonly runExclusive: RunExclusive,
  ) {}

  run(sql: string, values?: readonly SqlValue[]) {
    return this.runExclusive(() => this.engine.run(sql, values));
  }

  all<Row extends object>(sql: string, values?: readonly SqlValue[]) {
    return this.runExclusive(() => this.engine.all<Row>(sql, values));
  }

  transaction<Result>(work: (connection: SqlConnection) => Promise<Result>) {
    return this.runExclusive(async () => {
      await this.engine.run('BEGIN');
      try {
        const result = await work(this.engine);
        await this.engine.run('COMMIT');
        return result;
      } catch (error) {
        // After some failures SQLite has rolled back by itself; the first failure is the one to tell.
        await this.engine.run('ROLLBACK').catch(() => undefined);
        throw error;
      }
    });
  }

  close() {
    return this.runExclusive(() => this.engine.close());
  }
}
