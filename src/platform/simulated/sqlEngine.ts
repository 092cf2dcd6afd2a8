import initSqlJs, { type SqlJsStatic } from 'sql.js';

let loading: Promise<SqlJsStatic> | undefined;

/** SQLite as WebAssembly. In the browser the bundler serves the file, in Node it lies in the package. */
export function sqlEngine(): Promise<SqlJsStatic> {
  loading ??= initSqlJs(
    typeof indexedDB === 'undefined'
      ? {}
      : { locateFile: () => require('sql.js/dist/sql-wasm-browser.wasm') },
  );
  return loading;
}
