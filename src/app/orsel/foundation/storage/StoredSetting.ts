/** One stored value. The keys are the stored format: changing one loses what users have stored. */
export interface Setting<T> {
  readonly key: string;
  /** What a reader gets while nothing is stored. */
  readonly initial: T;
  /** Whatever is stored has to be of this kind. Null: it may be anything. */
  readonly like: unknown;
  /** A text stands as it is, everything else as JSON; an integer is made whole when it is read. */
  readonly form: 'json' | 'integer' | 'text';
}

export const json = <T>(key: string, initial: T, like: unknown = initial): Setting<T> => ({
  key,
  initial,
  like,
  form: 'json',
});

export const integer = (key: string): Setting<number> => ({
  key,
  initial: 0,
  like: null,
  form: 'integer',
});

export const text = (key: string): Setting<string | null> => ({
  key,
  initial: null,
  like: null,
  form: 'text',
});
