import type { Operation } from '@orsel/foundation/results/Outcome';

/** How an operation ended: with what it gives, or with the request type and code of its failure. */
export async function describeOutcome(operation: Operation<unknown>) {
  const { data, failure } = await operation;
  return failure
    ? (['error', failure.getRequestType(), failure.code] as const)
    : (['finish', data] as const);
}
