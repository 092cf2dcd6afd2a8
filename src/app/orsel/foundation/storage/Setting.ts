/** One stored value. The keys are the stored format: changing one loses what users have stored. */
export interface Setting<T> {
  readonly key: string;
  /** What a reader gets while nothing is stored. */
  readonly initial: T;
  /** A text stands as it is, everything else as JSON; an integer is made whole when it is read. */
  readonly form: 'json' | 'integer' | 'text';
}

export const json = <T>(key: string, initial: T): Setting<T> => ({ key, initial, form: 'json' });

export const integer = (key: string): Setting<number> => ({ key, initial: 0, form: 'integer' });

export const text = (key: string): Setting<string | null> => ({ key, initial: null, form: 'text' });
