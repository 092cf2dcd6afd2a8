export type SqlValue = string | number | null;

export interface SqlConnection {
  /** Values stand for the question marks in the statement; none is ever written into its text. */
  run(sql: string, values?: readonly SqlValue[]): Promise<void>;
  all<Row extends object>(sql: string, values?: readonly SqlValue[]): Promise<Row[]>;
}

/** One SQLite file, encrypted on the phone. Everything happens in the order in which it is asked. */
export interface SqlDatabase extends SqlConnection {
  /**
   * All or nothing. The work uses the connection that it is given: whatever else is asked of the
   * database waits until the transaction has ended.
   */
  transaction<Result>(work: (connection: SqlConnection) => Promise<Result>): Promise<Result>;
  close(): Promise<void>;
}
