interface Values {
  integer: number;
  boolean: boolean;
  text: string;
  date: Date;
}

type ValueType = keyof Values;

/** "?" marks a nullable field. */
export type FieldType = ValueType | `${ValueType}?`;

/** Schema of a table. Names are stored on users' phones, so renaming needs a migration. */
export interface TableSchema {
  readonly name: string;
  readonly primaryKey?: string;
  readonly fields: Readonly<Record<string, FieldType>>;
}

type ValueOf<Type> = Type extends ValueType
  ? Values[Type]
  : Type extends `${infer BaseType extends ValueType}?`
    ? Values[BaseType] | null
    : never;

/** A row as read from the table, with all fields. */
export type RowOf<Schema extends TableSchema> = {
  -readonly [Field in keyof Schema['fields']]: ValueOf<Schema['fields'][Field]>;
};

/** A record to save. The type allows any field to be missing, but saving fails without the required ones. */
export type DraftOf<Schema extends TableSchema> = {
  [Field in keyof Schema['fields']]?: ValueOf<Schema['fields'][Field]> | null;
};
