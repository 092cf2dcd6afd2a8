import type { SqlValue } from '@platform/database.types';
import type { TableSchema } from './TableSchema';

type StoredRow = Record<string, SqlValue>;

const toDecimalText = (value: SqlValue | undefined) => String(value ?? '');

/** From this version on the fields mean what they mean now. */
const FIRST_VERSION_WITH_PRESENT_FIELDS = 27;

/** What a table's rows get from their form before that, beyond the fields that they keep. */
const changes: Record<string, (old: StoredRow) => StoredRow> = {
  TempPwdModel: (old) => ({
    counter: toDecimalText(old.counter),
    extend: toDecimalText(old.extend),
    inputPwd: 1,
  }),
  LockInfoModel: (old) => ({ connectType: old.connectType || 0, D1Lock: 0 }),
  LockHomeDetailModel: ({ lastUnlockRecord_userId: userId }) => ({
    lastUnlockRecord_userId: userId ? toDecimalText(userId) : null,
  }),
  CardDeviceInfoHelper: (old) => ({ extDataString: old.extData ?? null, deviceProfileUrl: '' }),
};

const emptyValues = { integer: 0, boolean: 0, text: '', date: 0 };

/** The rows of a file of the schema version `from` as the present tables hold them. */
export function migrateRows(
  { name, fields }: TableSchema,
  oldRows: readonly StoredRow[],
  from: number,
) {
  const change = from < FIRST_VERSION_WITH_PRESENT_FIELDS ? changes[name] : undefined;
  return oldRows.map((old) => {
    const kept = Object.entries(fields).map(([field, type]) => [
      field,
      old[field] ?? (type in emptyValues ? emptyValues[type as keyof typeof emptyValues] : null),
    ]);
    return { ...Object.fromEntries(kept), ...change?.(old) };
  });
}
