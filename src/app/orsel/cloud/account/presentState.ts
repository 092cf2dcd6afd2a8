import { Log_W } from '@orsel/foundation/log/Log';
import { OrselAPI } from '../api/OrselAPI';
import { checked } from '../keys/checkValue';
import type { PhoneNumber } from '../keys/keyService';

/** Whose number it is; nothing when nobody has an account with it. */
export async function userIdOf(number: PhoneNumber): Promise<number | undefined> {
  return (await OrselAPI.GET_USER_INFO(await checked(number))).data?.id;
}

/**
 * For what may take effect though its answer is lost. Before a failure is told, `present` looks what has
 * come of it, and gives that or nothing.
 */
export async function orPresent<Result>(
  work: Promise<Result>,
  present: (failure: unknown) => Promise<Result | undefined>,
): Promise<Result> {
  try {
    return await work;
  } catch (failure) {
    const found = await present(failure).catch((silence) =>
      Log_W('The present state is unknown', silence),
    );
    if (!found) {
      throw failure;
    }
    return found;
  }
}
