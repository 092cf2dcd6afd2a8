/** A table whose values are their own names, as the platform's documents use them. */
export function stringEnum<const Name extends string>(...names: Name[]) {
  return Object.fromEntries(names.map((name) => [name, name])) as {
    readonly [Key in Name]: Key;
  };
}
