import type { Operation } from '@orsel/foundation/results/Outcome';

/** What an operation gives, for tests; fails with the failure that it ends in. */
export async function unwrap<Data>(operation: Operation<Data>): Promise<Data> {
  const { data, failure } = await operation;
  if (failure) {
    throw failure;
  }
  // Without a failure there is what was asked for, be it undefined.
  return data as Data;
}
