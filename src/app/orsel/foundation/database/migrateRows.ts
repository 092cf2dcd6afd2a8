import type { SqlValue } from '@platform/database.types';
import type { TableSchema } from './TableSchema';

type StoredRow = Record<string, SqlValue>;

const toText = (value: SqlValue | undefined) => String(value ?? '');

const FIRST_VERSION_WITH_CURRENT_FIELDS = 27;

/**
 * Converters by table name. They return only the fields that can't be copied: those with a new format, and
 * those that get a fixed value in all old rows.
 */
const converters: Record<string, (old: StoredRow) => StoredRow> = {
  TempPwdModel: (old) => ({
    counter: toText(old.counter),
    extend: toText(old.extend),
    // To show all digits of such a password, the app asks for the lock password, see `TempPwdModel`.
    inputPwd: 1,
  }),
  // This table is only a cache: the cloud's next response sets `D1Lock` again.
  LockInfoModel: (old) => ({ connectType: old.connectType || 0, D1Lock: 0 }),
  LockHomeDetailModel: ({ lastUnlockRecord_userId: userId }) => ({
    lastUnlockRecord_userId: userId ? toText(userId) : null,
  }),
  // Also a cache: the cloud's next response sets `deviceProfileUrl` again.
  CardDeviceInfoHelper: (old) => ({ extDataString: old.extData ?? null, deviceProfileUrl: '' }),
};

/** For required fields that an old row doesn't have. Optional fields, whose types end with "?", get null. */
const defaultValues = { integer: 0, boolean: 0, text: '', date: 0 };

/** Converts rows from schema version `fromVersion` to the current schema. */
export function migrateRows(
  { name, fields }: TableSchema,
  oldRows: readonly StoredRow[],
  fromVersion: number,
) {
  const convert = fromVersion < FIRST_VERSION_WITH_CURRENT_FIELDS ? converters[name] : undefined;
  return oldRows.map((old) => {
    const copied = Object.entries(fields).map(([field, type]) => [
      field,
      old[field] ??
        (type in defaultValues ? defaultValues[type as keyof typeof defaultValues] : null),
    ]);
    return { ...Object.fromEntries(copied), ...convert?.(old) };
  });
}
