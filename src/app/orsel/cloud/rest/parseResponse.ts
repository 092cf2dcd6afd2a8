import { ApiException } from '@orsel/foundation/errors/ApiException';
import type { HttpResponse } from '@platform/http.types';
import { InvalidResponse } from './requestFailures';

export function parseResponse({ status, bodyString }: HttpResponse, operation = 'POST'): unknown {
  if (!isSuccess(status)) {
    throw new ApiException(status, `${operation} API EXCEPTION`);
  }
  return parseJson(bodyString);
}

export function parseJson(json: string): unknown {
  try {
    return JSON.parse(json);
  } catch {
    // The message of the original error would quote the response, and errors are logged.
    throw new InvalidResponse('The answer is not JSON');
  }
}

export const isSuccess = (status: number) => status >= 200 && status < 300;

/**
 * Each response is an envelope: an object with a result code, a message and `data`. The names of the first
 * two fields depend on the back end.
 */
export interface EnvelopeNames {
  readonly code: string;
  readonly message: string;
}

/**
 * Returns the envelope if its result code is accepted. Otherwise throws the back end's error. Some back ends
 * send the code as a string.
 */
export function checkEnvelope<Envelope>(
  response: unknown,
  names: EnvelopeNames,
  accepted: readonly number[] = [0],
): Envelope {
  const envelope = isRecord(response) ? response : {};
  const code = toInteger(envelope[names.code]);
  if (code === undefined) {
    throw new InvalidResponse(`The answer has no ${names.code}`);
  }
  if (!accepted.includes(code)) {
    const message = envelope[names.message];
    throw new ApiException(code, typeof message === 'string' ? message : '', envelope.data);
  }
  // Callers choose the type of `data`. It isn't checked.
  return { ...envelope, [names.code]: code } as Envelope;
}

const toInteger = (code: unknown) =>
  Number.isInteger(code) || (typeof code === 'string' && /^-?\d+$/.test(code))
    ? Number(code)
    : undefined;

const isRecord = (value: unknown): value is Record<string, unknown> =>
  typeof value === 'object' && value !== null;
