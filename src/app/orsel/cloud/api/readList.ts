import { isRecord, toText } from '@orsel/devices/coerce';
import { ApiException } from '@orsel/foundation/errors/ApiException';

/**
 * Checks the `data` of a response that should be a list of objects. Leaves out other rows, and fields in
 * `texts` that aren't texts.
 */
export function readList(data: unknown, texts: readonly string[]) {
  // Missing values may arrive as empty text.
  if (data === null || data === undefined || data === '') {
    return null;
  }
  if (!Array.isArray(data)) {
    throw new ApiException(undefined, "The answer isn't a list");
  }
  return data.filter(isRecord).map((row) => ({
    ...row,
    ...Object.fromEntries(texts.map((name) => [name, toText(row[name])])),
  }));
}
