/** Returns an object whose values equal their keys. */
export function stringEnum<const Name extends string>(...names: Name[]) {
  return Object.fromEntries(names.map((name) => [name, name])) as {
    readonly [Key in Name]: Key;
  };
}
