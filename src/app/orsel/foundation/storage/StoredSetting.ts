/** Describes a stored value. Don't change existing keys, or users lose their values. */
export interface StoredSetting<T> {
  readonly key: string;
  /** Returned if nothing is stored. An empty string also counts as nothing, except in the format `text`. */
  readonly defaultValue: T;
  /** Stored values of another type are ignored. Null allows any type. */
  readonly typeExample: unknown;
  /** `text` is stored as it is, the others as JSON. An `integer` is truncated on reading. */
  readonly format: 'json' | 'integer' | 'text';
}

export const jsonSetting = <T>(
  key: string,
  defaultValue: T,
  typeExample: unknown = defaultValue,
): StoredSetting<T> => ({
  key,
  defaultValue,
  typeExample,
  format: 'json',
});

export const integerSetting = (key: string): StoredSetting<number> => ({
  key,
  defaultValue: 0,
  typeExample: null,
  format: 'integer',
});

export const textSetting = (key: string): StoredSetting<string | null> => ({
  key,
  defaultValue: null,
  typeExample: null,
  format: 'text',
});
