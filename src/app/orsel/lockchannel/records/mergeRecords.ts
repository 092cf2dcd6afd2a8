interface LockRecord<Self> {
  readonly id: unknown;
  update(received: Self): void;
}

/**
 * Updates the known records in place, because screens hold references to them. Returns the records in the
 * lock's order, including new ones.
 */
export function mergeRecords<Record extends LockRecord<Record>>(
  known: readonly Record[],
  received: readonly Record[],
): Record[] {
  const records = new Map(known.map((record) => [record.id, record]));
  return received.map((record) => {
    const existing = records.get(record.id);
    existing?.update(record);
    return existing ?? record;
  });
}
