import type { SqlValue } from '@platform/database.types';
import type { FieldType } from './TableSchema';

// SQLite has no booleans or dates: they are stored as 0 or 1, and as milliseconds.

/** Returns null for undefined and for an invalid date. */
export function toSql(value: unknown): SqlValue {
  const plain = value instanceof Date || typeof value === 'boolean' ? Number(value) : value;
  return plain === undefined || Number.isNaN(plain) ? null : (plain as SqlValue);
}

export function fromSql(type: FieldType, value: SqlValue): unknown {
  if (value !== null && type.startsWith('boolean')) {
    return value !== 0;
  }
  if (value !== null && type.startsWith('date')) {
    return new Date(Number(value));
  }
  return value;
}
