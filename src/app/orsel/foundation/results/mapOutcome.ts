import type { Operation } from './Outcome';

/** Converts the data of an operation. Failures stay the same. */
export async function mapOutcome<Data, Result>(
  operation: Operation<Data>,
  convert: (data: Data) => Result,
): Operation<Result> {
  const outcome = await operation;
  return outcome.failure ? outcome : { data: convert(outcome.data) };
}
