interface LockRecord<Self> {
  readonly id: unknown;
  update(told: Self): void;
}

/**
 * What the lock tells now, in the records that are known from before: the screens hold those, and show
 * what is new in them.
 */
export function mergeRecords<Record extends LockRecord<Record>>(
  known: readonly Record[],
  told: readonly Record[],
): Record[] {
  const records = new Map(known.map((record) => [record.id, record]));
  return told.map((record) => {
    const held = records.get(record.id);
    held?.update(record);
    return held ?? record;
  });
}
