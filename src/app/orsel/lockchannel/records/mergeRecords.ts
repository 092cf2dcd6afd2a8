interface LockRecord<Self> {
  readonly id: unknown;
  take(told: Self): void;
}

/**
 * What the lock tells now, in the records that are known from before: the screens hold those, and show
 * what is new in them.
 */
export function renewed<Record extends LockRecord<Record>>(
  known: readonly Record[],
  told: readonly Record[],
): Record[] {
  const records = new Map(known.map((record) => [record.id, record]));
  return told.map((record) => {
    const held = records.get(record.id);
    held?.take(record);
    return held ?? record;
  });
}
