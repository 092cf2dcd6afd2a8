import type { Operation } from '@orsel/foundation/results/Outcome';

export async function describeOutcome(operation: Operation<unknown>) {
  const { data, failure } = await operation;
  return failure
    ? (['error', failure.getRequestType(), failure.code] as const)
    : (['finish', data] as const);
}
