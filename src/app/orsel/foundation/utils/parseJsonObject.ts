export type JsonObject = Readonly<Record<string, unknown>>;

/** What a text from outside says as JSON. Fails unless that is a record; its fields may be anything. */
export function parseJsonObject(text: string): JsonObject {
  const value = parseJson(text);
  if (typeof value !== 'object' || value === null || Array.isArray(value)) {
    throw new SyntaxError('The JSON is no record');
  }
  return { ...value };
}

function parseJson(text: string): unknown {
  try {
    return JSON.parse(text);
  } catch {
    // The engine's own words may quote the text, and failures are logged.
    throw new SyntaxError('The text is no JSON');
  }
}

/** A field of it that has to be a text. */
export const stringOrUndefined = (value: unknown) =>
  typeof value === 'string' ? value : undefined;

/** What isn't known comes as null or not at all; afterwards it is simply not there. */
export const omitNulls = <Fields extends object>(record: Fields) =>
  Object.fromEntries(Object.entries(record).filter(([, value]) => value !== null)) as Fields;
