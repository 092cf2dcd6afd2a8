import type { en } from './en';

type English = typeof en;

/** One locale's texts: the same namespaces and keys as the English ones. */
export type Texts = {
  readonly [Namespace in keyof English]: {
    readonly [Key in keyof English[Namespace]]: string;
  };
};

/** Addresses a text: "errorMessage.netTimeout". */
export type StringKey = {
  [Namespace in keyof English]: `${Namespace}.${keyof English[Namespace] & string}`;
}[keyof English];

type EnglishOf<Key> = Key extends `${infer Namespace extends keyof English}.${infer Name}`
  ? English[Namespace][Name & keyof English[Namespace]]
  : never;

type PlaceholdersIn<Text> = Text extends `${string}{{${infer Name}}}${infer Rest}`
  ? Name | PlaceholdersIn<Rest>
  : never;

/** What `strings` wants beside a key: the values for the "{{name}}" of its text, if it has any. */
export type ValuesFor<Key extends StringKey> = Key extends StringKey
  ? [PlaceholdersIn<EnglishOf<Key>>] extends [never]
    ? []
    : [values: Readonly<Record<PlaceholdersIn<EnglishOf<Key>>, string | number>>]
  : never;
