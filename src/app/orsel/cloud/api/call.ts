// Types and builders for the tables of REST calls. The app sends requests according to these tables, and the
// simulated cloud responds according to them.
import type { EnvelopeKind } from './envelopes';

/** A field of a request. An "id" is a string or a number. `value` is never set and only carries the type. */
export interface Field<Value = unknown> {
  readonly kind: 'text' | 'number' | 'flag' | 'id' | 'json';
  readonly optional: boolean;
  readonly nullable: boolean;
  readonly defaultValue?: Value;
  readonly value?: Value;
}

interface OptionalField<Value> extends Field<Value> {
  readonly optional: true;
}

/** The fields are sent in this order. */
export type Fields = Readonly<Record<string, Field>>;
/** Defines no fields: the request contains the fields that a web page has sent, unchanged. */
export const fromWebPage: Fields = {};

const field = <Value>(kind: Field['kind']): Field<Value> => ({
  kind,
  optional: false,
  nullable: false,
});

export const text = field<string>('text');
export const number = field<number>('number');
export const flag = field<boolean>('flag');
export const id = field<string | number>('id');
export const json = <Value>() => field<Value>('json');
export const optional = <Value>(base: Field<Value>): OptionalField<Value> => ({
  ...base,
  optional: true,
});
export const withDefault = <Value>(base: Field<Value>, value: Value): OptionalField<Value> => ({
  ...base,
  optional: true,
  defaultValue: value,
});
export const nullable = <Value>(base: Field<Value>): Field<Value | null> => ({
  ...base,
  nullable: true,
});

export type Maybe<Data> = Data | null | undefined;

/** Type of a response's `data`. `value` is never set and only carries the type. */
export interface Shape<Data> {
  readonly value?: Data;
  /** Only set by `list`. */
  readonly texts?: readonly string[];
}
export const shape = <Data>(): Shape<Data> => ({});
/**
 * For the users, visitors and records of a device. `readList` checks them, because one odd row would break the
 * device's screen. `texts`: names and URLs in the rows.
 */
export const list = <Row>(...texts: (keyof Row & string)[]): Shape<Maybe<Row[]>> => ({ texts });

export interface Call<Request = unknown, Data = unknown, Kind extends EnvelopeKind = EnvelopeKind> {
  readonly method: 'GET' | 'POST';
  readonly path: string;
  readonly fields: Fields;
  /** Format of the response, described in envelopes.ts. */
  readonly envelope: Kind;
  /** The header for the session ID. */
  readonly sessionHeader: 'sessionId' | 'sid';
  /** "optional": also allowed before sign-in. */
  readonly session: 'needed' | 'optional' | 'none';
  /** Sent only once, because the request may take effect even if its response is lost. */
  readonly noRetry: boolean;
  /** Not retried, because the caller repeats the request anyway. */
  readonly polled: boolean;
  /** Milliseconds. Only used for a D1 lock on its hotspot. */
  readonly timeout?: number;
  readonly request?: Request;
  readonly response: Shape<Data>;
}

export type Calls = Readonly<Record<string, Call>>;

/**
 * Returns the calls by path, so that the HTTP clients can look up `noRetry` and `polled`. If calls share a
 * path, both values come from the last one.
 */
export function callsByPath(...tables: Calls[]): ReadonlyMap<string, Call> {
  const calls = tables.flatMap((table) => Object.values(table));
  return new Map(calls.map((call) => [call.path, call]));
}

type OptionalNames<F extends Fields> = {
  [Name in keyof F]: F[Name] extends OptionalField<unknown> ? Name : never;
}[keyof F];
type ValueOf<F> = F extends Field<infer Value> ? Value : never;
// `& {}` makes editors show the fields instead of the type's name.
type Simplify<Type> = { [Name in keyof Type]: Type[Name] } & {};
/** The object that a caller passes for these fields. */
export type RequestOf<F extends Fields> = Simplify<
  { [Name in Exclude<keyof F, OptionalNames<F>>]: ValueOf<F[Name]> } & {
    [Name in OptionalNames<F>]?: ValueOf<F[Name]>;
  }
>;

type CallOptions<Data> = Partial<
  Pick<Call, 'sessionHeader' | 'session' | 'noRetry' | 'polled' | 'timeout'>
> & { response?: Shape<Data> };

/** Returns `get` and `post`, which describe a call to this back end: `post(path, fields, options)`. */
export function createCallBuilders<Kind extends EnvelopeKind>(
  backEnd: Pick<Call<unknown, unknown, Kind>, 'envelope' | 'sessionHeader'>,
) {
  const createBuilder =
    (method: Call['method']) =>
    <const F extends Fields, Data = unknown>(
      path: string,
      fields: F,
      { response = {}, ...options }: CallOptions<Data> = {},
    ): Call<RequestOf<F>, Data, Kind> => ({
      method,
      path,
      fields,
      ...backEnd,
      session: 'needed',
      noRetry: false,
      polled: false,
      ...options,
      response,
    });
  return { get: createBuilder('GET'), post: createBuilder('POST') };
}
