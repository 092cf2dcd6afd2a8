import { BaseException } from '../errors/BaseException';
import { Log_W } from '../log/Log';

/**
 * For what may take effect though its answer is lost. Before a failure is told, `present` looks what has
 * come of it, and gives that or nothing.
 */
export async function verifyOnFailure<Result>(
  work: Promise<Result>,
  findResult: (failure: unknown) => Promise<Result | undefined>,
): Promise<Result> {
  try {
    return await work;
  } catch (error) {
    const found = await findResult(error).catch((silence) =>
      Log_W('The present state is unknown', silence),
    );
    if (!found) {
      throw error;
    }
    return found;
  }
}

/**
 * The same for an order that the cloud refuses with one of these codes when it has taken it before: only
 * the answer to that was lost.
 */
export const ignoreAlreadyDone = (order: Promise<unknown>, ...codes: readonly number[]) =>
  verifyOnFailure<unknown>(
    order,
    async (failure) => failure instanceof BaseException && codes.includes(Number(failure.code)),
  );
