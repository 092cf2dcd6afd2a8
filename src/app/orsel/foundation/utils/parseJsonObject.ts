export type JsonObject = Readonly<Record<string, unknown>>;

/** Parses external JSON. Throws if it is not an object. */
export function parseJsonObject(text: string): JsonObject {
  const value = parseJson(text);
  if (typeof value !== 'object' || value === null || Array.isArray(value)) {
    throw new SyntaxError("The JSON isn't an object");
  }
  return { ...value };
}

function parseJson(text: string): unknown {
  try {
    return JSON.parse(text);
  } catch {
    // The engine's error message may quote the text, which must not appear in the log.
    throw new SyntaxError("The text isn't valid JSON");
  }
}

export const stringOrUndefined = (value: unknown) =>
  typeof value === 'string' ? value : undefined;

/** Removes null values, which external data may contain instead of a missing property. */
export const omitNulls = <Fields extends object>(record: Fields) =>
  Object.fromEntries(Object.entries(record).filter(([, value]) => value !== null)) as Fields;
