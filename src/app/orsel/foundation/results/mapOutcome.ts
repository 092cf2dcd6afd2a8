import type { Operation } from './Outcome';

/** The same operation, with something else made of its answer. */
export async function mapOutcome<Answer, Made>(
  operation: Operation<Answer>,
  make: (answer: Answer) => Made,
): Operation<Made> {
  const outcome = await operation;
  return outcome.failure ? outcome : { data: make(outcome.data) };
}
