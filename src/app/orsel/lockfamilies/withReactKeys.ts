import { md5Hex } from '@orsel/foundation/utils/md5Hex';

/** Adds a hash to each row, which lists use as the row's key. */
export const withReactKeys = <Row extends object>(rows: readonly Row[] | null | undefined) =>
  (rows ?? []).map((row) => ({ ...row, md5Value: md5Hex(JSON.stringify(row)) }));
