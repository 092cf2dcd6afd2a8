import initSqlJs, { type SqlJsStatic } from 'sql.js';

let loading: Promise<SqlJsStatic> | undefined;

/** Loads SQLite as WebAssembly. In a browser, the bundler serves the file; in Node, the package finds it. */
export function sqlEngine(): Promise<SqlJsStatic> {
  loading ??= initSqlJs(
    typeof indexedDB === 'undefined'
      ? {}
      : { locateFile: () => require('sql.js/dist/sql-wasm-browser.wasm') },
  );
  return loading;
}
