import type { Database } from 'sql.js';
import type { SqlValue } from '../database.types';
import type { RunExclusive } from '../mutex';
import type { SqlEngine } from '../SerialDatabase';
import { databaseFiles } from './databaseFiles';

/** Changes within this time are saved together. */
const SAVE_DELAY_MS = 100;

/** Runs SQL on a copy of the database in memory, and saves the changes to the file. */
export class SqlFile implements SqlEngine {
  private hasChanges = false;
  private isConnectionBroken = false;
  private timer: ReturnType<typeof setTimeout> | undefined;

  constructor(
    private readonly database: Database,
    private readonly key: string,
    private readonly runExclusive: RunExclusive,
  ) {
    // Saves when the page is hidden, because it may be about to close.
    globalThis.document?.addEventListener('visibilitychange', this.queueSave);
  }

  async run(sql: string, values: readonly SqlValue[] = []) {
    this.attempt(() => this.database.run(sql, [...values]));
    this.hasChanges = true;
    this.timer ??= setTimeout(this.queueSave, SAVE_DELAY_MS);
  }

  async all<Row extends object>(sql: string, values: readonly SqlValue[] = []) {
    const [result] = this.attempt(() => this.database.exec(sql, [...values]));
    const rows: unknown[] = (result?.values ?? []).map((row) =>
      Object.fromEntries(row.map((value, column) => [result?.columns[column], value])),
    );
    return rows as Row[];
  }

  /**
   * Imitates the encryption on a phone: after reading a damaged part of the file, all further statements on
   * this connection fail with "out of memory".
   */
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
   * Saves between transactions, because exporting the database would end an open transaction. Doesn't block
   * the queue until the file is written: the last save before the page closes must begin at once.
   */
  private readonly queueSave = () => {
    this.runExclusive(async () => {
      this.save().catch((error) => console.error('The database could not be saved', error));
    });
  };

  private async save() {
    clearTimeout(this.timer);
    this.timer = undefined;
    if (this.hasChanges) {
      this.hasChanges = false;
      await databaseFiles().write(this.key, this.database.export());
    }
  }
}
