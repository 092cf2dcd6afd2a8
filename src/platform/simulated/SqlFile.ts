import type { Database } from 'sql.js';
import type { SqlValue } from '../database.types';
import type { RunExclusive } from '../mutex';
import type { SqlEngine } from '../SerialDatabase';
import { databaseFiles } from './databaseFiles';

/** Changes that come close together are saved as one. */
const SAVE_DELAY_MS = 100;

/** The engine works on a copy in memory; this one brings its changes back to the file. */
export class SqlFile implements SqlEngine {
  private changed = false;
  private isConnectionBroken = false;
  private timer: ReturnType<typeof setTimeout> | undefined;

  constructor(
    private readonly database: Database,
    private readonly place: string,
    private readonly runExclusive: RunExclusive,
  ) {
    globalThis.document?.addEventListener('visibilitychange', this.queueSave);
  }

  async run(sql: string, values: readonly SqlValue[] = []) {
    this.attempt(() => this.database.run(sql, [...values]));
    this.changed = true;
    this.timer ??= setTimeout(this.queueSave, SAVE_DELAY_MS);
  }

  async all<Row extends object>(sql: string, values: readonly SqlValue[] = []) {
    const [result] = this.attempt(() => this.database.exec(sql, [...values]));
    const rows: unknown[] = (result?.values ?? []).map((row) =>
      Object.fromEntries(row.map((value, column) => [result?.columns[column], value])),
    );
    // Whoever writes the statement knows what it selects.
    return rows as Row[];
  }

  /** Once a damaged page has been read, a phone's cipher refuses everything else on this connection. */
  private attempt<Result>(work: () => Result): Result {
    if (this.isConnectionBroken) {
      throw new Error('out of memory');
    }
    try {
      return work();
    } catch (error) {
      this.isConnectionBroken = String(error).includes('malformed');
      throw error;
    }
  }

  async close() {
    globalThis.document?.removeEventListener('visibilitychange', this.queueSave);
    await this.save();
    this.database.close();
  }

  /**
   * In turn, because saving ends a transaction that is still open. Nobody waits for the disk: the
   * page may be about to go, and its last changes must not stand behind an earlier saving.
   */
  private readonly queueSave = () => {
    this.runExclusive(async () => {
      this.save().catch((error) => console.error('The database could not be saved', error));
    });
  };

  private async save() {
    clearTimeout(this.timer);
    this.timer = undefined;
    if (this.changed) {
      this.changed = false;
      await databaseFiles().write(this.place, this.database.export());
    }
  }
}
