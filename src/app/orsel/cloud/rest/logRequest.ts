import { BaseException } from '@orsel/foundation/errors/BaseException';
import { Log, Log_W } from '@orsel/foundation/log/Log';

/**
 * Logs how a request ended, and ends as it does. Headers, fields and answers are full of secrets,
 * so only the path and the outcome are told.
 */
export async function logRequest<Answer>(name: string, request: Promise<Answer>): Promise<Answer> {
  try {
    const answer = await request;
    Log(`${name}: answered`);
    return answer;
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
  // An answer that a web page gets as it came.
  return failure instanceof Error ? String(failure) : 'refused';
}
