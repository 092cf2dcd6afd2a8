import { BaseException } from '../errors/BaseException';
import { Log_W } from '../log/Log';

/**
 * For requests that may succeed although their response is lost. If `work` fails, `findResult` checks whether
 * the request took effect anyway. Rethrows the error if `findResult` finds nothing.
 */
export async function verifyOnFailure<Result>(
  work: Promise<Result>,
  findResult: (error: unknown) => Promise<Result | undefined>,
): Promise<Result> {
  try {
    return await work;
  } catch (error) {
    const found = await findResult(error).catch((checkError) =>
      Log_W('The current state could not be loaded', checkError),
    );
    if (!found) {
      throw error;
    }
    return found;
  }
}

/**
 * Treats errors with these codes as success. The cloud returns them if an earlier attempt has already
 * succeeded.
 */
export const ignoreAlreadyDone = (request: Promise<unknown>, ...codes: readonly number[]) =>
  verifyOnFailure<unknown>(
    request,
    async (error) => error instanceof BaseException && codes.includes(Number(error.code)),
  );
