export type SqlValue = string | number | null;

export interface SqlConnection {
  /** `values` replace the question marks in `sql`. Never insert them into the string (SQL injection). */
  run(sql: string, values?: readonly SqlValue[]): Promise<void>;
  all<Row extends object>(sql: string, values?: readonly SqlValue[]): Promise<Row[]>;
}

/** An SQLite file, encrypted on the phone. Statements run in the order of the calls. */
export interface SqlDatabase extends SqlConnection {
  /**
   * Rolls back if `work` fails. Inside `work`, use only `connection`: the database itself runs nothing else
   * until the transaction has ended, so awaiting it would block forever.
   */
  transaction<Result>(work: (connection: SqlConnection) => Promise<Result>): Promise<Result>;
  close(): Promise<void>;
}
