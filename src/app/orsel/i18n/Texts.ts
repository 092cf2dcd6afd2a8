import type { en } from './en';

type English = typeof en;

/** The texts of a language. All languages have the same keys as English. */
export type Texts = {
  readonly [Namespace in keyof English]: {
    readonly [Key in keyof English[Namespace]]: string;
  };
};

/** Key of a text, such as "errorMessage.netTimeout". */
export type StringKey = {
  [Namespace in keyof English]: `${Namespace}.${keyof English[Namespace] & string}`;
}[keyof English];

type EnglishOf<Key> = Key extends `${infer Namespace extends keyof English}.${infer Name}`
  ? English[Namespace][Name & keyof English[Namespace]]
  : never;

type PlaceholdersIn<Text> = Text extends `${string}{{${infer Name}}}${infer Rest}`
  ? Name | PlaceholdersIn<Rest>
  : never;

/** Additional arguments of `strings` for a key: the values of its "{{name}}" placeholders, if it has any. */
export type ValuesFor<Key extends StringKey> = Key extends StringKey
  ? [PlaceholdersIn<EnglishOf<Key>>] extends [never]
    ? []
    : [values: Readonly<Record<PlaceholdersIn<EnglishOf<Key>>, string | number>>]
  : never;
