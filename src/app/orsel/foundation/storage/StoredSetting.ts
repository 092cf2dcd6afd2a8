/** One stored value. The keys are the stored format: changing one loses what users have stored. */
export interface StoredSetting<T> {
  readonly key: string;
  /** What a reader gets while nothing is stored. */
  readonly defaultValue: T;
  /** Whatever is stored has to be of this kind. Null: it may be anything. */
  readonly typeExample: unknown;
  /** A text stands as it is, everything else as JSON; an integer is made whole when it is read. */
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
