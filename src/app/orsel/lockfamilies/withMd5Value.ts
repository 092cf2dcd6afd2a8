import { md5Hex } from '@orsel/foundation/utils/md5Hex';

/** Rows of a list with the digest of each, by which the lists tell them apart. */
export const withMd5Value = <Row extends object>(rows: readonly Row[] | null | undefined) =>
  (rows ?? []).map((row) => ({ ...row, md5Value: md5Hex(JSON.stringify(row)) }));
