import type { SqlConnection, SqlDatabase, SqlValue } from './database.types';
import type { RunExclusive } from './mutex';

export interface SqlEngine extends SqlConnection {
  close(): Promise<void>;
}

/** Runs one statement or transaction at a time, so that a transaction contains only its own statements. */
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
        // Fails if SQLite has already rolled back. Only the original error matters.
        await this.engine.run('ROLLBACK').catch(() => undefined);
        throw error;
      }
    });
  }

  close() {
    return this.runExclusive(() => this.engine.close());
  }
}
