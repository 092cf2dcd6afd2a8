interface Values {
  integer: number;
  boolean: boolean;
  text: string;
  date: Date;
}

type ValueType = keyof Values;

/** A field with a question mark may be empty. */
export type FieldType = ValueType | `${ValueType}?`;

/** A table of the user's database. Its names are the stored format. */
export interface TableSchema {
  readonly name: string;
  readonly primaryKey?: string;
  readonly fields: Readonly<Record<string, FieldType>>;
}

type ValueOf<Type> = Type extends ValueType
  ? Values[Type]
  : Type extends `${infer Present extends ValueType}?`
    ? Values[Present] | null
    : never;

/** A row as it is read: every field is there. */
export type RowOf<Schema extends TableSchema> = {
  -readonly [Field in keyof Schema['fields']]: ValueOf<Schema['fields'][Field]>;
};

/** What callers fill before they save it. A required field that is missing makes the save fail. */
export type DraftOf<Schema extends TableSchema> = {
  [Field in keyof Schema['fields']]?: ValueOf<Schema['fields'][Field]> | null;
};
