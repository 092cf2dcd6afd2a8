import type { Operation } from '@orsel/foundation/results/Outcome';

/** Returns the data of an operation, or throws its failure. */
export async function unwrap<Data>(operation: Operation<Data>): Promise<Data> {
  const { data, failure } = await operation;
  if (failure) {
    throw failure;
  }
  // Some operations succeed without data.
  return data as Data;
}
