import { ApiException } from '@orsel/foundation/errors/ApiException';
import type { HttpResponse } from '@platform/http.types';
import { ForeignAnswer } from './unanswered';

/** The JSON value of a successful answer. */
export function parseResponse({ status, bodyString }: HttpResponse, operation: string): unknown {
  if (!isSuccess(status)) {
    throw new ApiException(status, `${operation} API EXCEPTION`);
  }
  return parseJson(bodyString);
}

export function parseJson(json: string): unknown {
  try {
    return JSON.parse(json);
  } catch {
    // The engine's own words would quote the answer, and failures are logged.
    throw new ForeignAnswer('The answer is not JSON');
  }
}

export const isSuccess = (status: number) => status >= 200 && status < 300;

/** What a back end calls the result code and the message of its answers. */
export interface EnvelopeNames {
  readonly code: string;
  readonly message: string;
}

/**
 * Gives the whole envelope when its code is accepted, and otherwise fails with what the back end
 * says. A code may come as text.
 */
export function checkEnvelope<Envelope>(
  answer: unknown,
  names: EnvelopeNames,
  accepted: readonly number[] = [0],
): Envelope {
  const envelope = isRecord(answer) ? answer : {};
  const code = toInteger(envelope[names.code]);
  if (code === undefined) {
    throw new ForeignAnswer(`The answer has no ${names.code}`);
  }
  if (!accepted.includes(code)) {
    const message = envelope[names.message];
    throw new ApiException(code, typeof message === 'string' ? message : '', envelope.data);
  }
  // What stands in `data` is the back end's promise; who needs to be sure looks.
  return { ...envelope, [names.code]: code } as Envelope;
}

const toInteger = (code: unknown) =>
  Number.isInteger(code) || (typeof code === 'string' && /^-?\d+$/.test(code))
    ? Number(code)
    : undefined;

const isRecord = (value: unknown): value is Record<string, unknown> =>
  typeof value === 'object' && value !== null;
