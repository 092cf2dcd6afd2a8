import { BaseException } from '@orsel/foundation/errors/BaseException';
import { Log, Log_W } from '@orsel/foundation/log/Log';

/**
 * Logs the outcome of a request. `name` is the method and the path without the query. Queries, headers and
 * bodies can contain secrets, so they must not be logged.
 */
export async function logRequest<T>(name: string, request: Promise<T>): Promise<T> {
  try {
    const response = await request;
    Log(`${name}: OK`);
    return response;
  } catch (error) {
    Log_W(`${name}: ${describeFailure(error)}`);
    throw error;
  }
}

export const stripQuery = (path: string) => path.replace(/[?#].*/s, '');

function describeFailure(failure: unknown) {
  if (failure instanceof BaseException) {
    return `${failure.code} ${failure.displayMessage}`;
  }
  // `H5Request` rejects with the whole response if its status isn't 2xx.
  return failure instanceof Error ? String(failure) : 'HTTP error';
}
