// What a REST call is. The app's clients send by these rows, and the simulated cloud answers by them.
import type { EnvelopeKind } from './envelopes';

/**
 * One field of a request. `value` is never there: it carries the type to the callers.
 * An "id" is text or a number; the clouds take either.
 */
export interface Field<Value = unknown> {
  readonly kind: 'text' | 'number' | 'flag' | 'id' | 'json';
  readonly optional: boolean;
  readonly nullable: boolean;
  /** Travels when the caller gives nothing. */
  readonly withDefault?: Value;
  readonly value?: Value;
}

interface OptionalField<Value> extends Field<Value> {
  readonly optional: true;
}

/** In the order in which they travel. */
export type Fields = Readonly<Record<string, Field>>;
/** The request is a record that a web page handed over; it travels as it is. */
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
/** Left out of the request when the caller doesn't give it. */
export const optional = <Value>(of: Field<Value>): OptionalField<Value> => ({
  ...of,
  optional: true,
});
export const withDefault = <Value>(of: Field<Value>, value: Value): OptionalField<Value> => ({
  ...of,
  optional: true,
  withDefault: value,
});
export const nullable = <Value>(of: Field<Value>): Field<Value | null> => ({
  ...of,
  nullable: true,
});

/** Names the type of an answer's `data`, and is nothing at run time. */
export interface Shape<Data> {
  readonly value?: Data;
}
export const shape = <Data>(): Shape<Data> => ({});

/** An answer that may hold no `data`. */
export type Maybe<Data> = Data | null | undefined;

export interface Call<Request = unknown, Data = unknown, Kind extends EnvelopeKind = EnvelopeKind> {
  readonly method: 'GET' | 'POST';
  readonly path: string;
  /** None: a GET without a query, or a POST of the JSON text null. */
  readonly fields: Fields;
  readonly envelope: Kind;
  /** The header that carries the session id. */
  readonly sessionHeader: 'sessionId' | 'sid';
  /** "optional": also made before anybody has signed in. */
  readonly session: 'needed' | 'optional' | 'none';
  /** Goes out once only: it may take effect though its answer is lost. */
  readonly noRetry: boolean;
  /** One attempt too: whoever makes it asks again soon, whatever comes of it. */
  readonly polled: boolean;
  /** In place of the client's own time-out, in ms. */
  readonly timeout?: number;
  readonly request?: Request;
  readonly response: Shape<Data>;
}

export type Calls = Readonly<Record<string, Call>>;

/** By their paths; calls that share one go out alike. */
export function callsByPath(...tables: Calls[]): ReadonlyMap<string, Call> {
  const calls = tables.flatMap((table) => Object.values(table));
  return new Map(calls.map((call) => [call.path, call]));
}

type OptionalNames<F extends Fields> = {
  [Name in keyof F]: F[Name] extends OptionalField<unknown> ? Name : never;
}[keyof F];
type ValueOf<F> = F extends Field<infer Value> ? Value : never;
// The `& {}` makes editors show the fields in place of this name.
type Flat<Type> = { [Name in keyof Type]: Type[Name] } & {};
/** The record that a caller gives for these fields. */
export type RequestOf<F extends Fields> = Flat<
  { [Name in Exclude<keyof F, OptionalNames<F>>]: ValueOf<F[Name]> } & {
    [Name in OptionalNames<F>]?: ValueOf<F[Name]>;
  }
>;

type CallOptions<Data> = Partial<
  Pick<Call, 'sessionHeader' | 'session' | 'noRetry' | 'polled' | 'timeout'>
> & { response?: Shape<Data> };

/** Makes the rows of one back end: `post(path, fields, what is special about the call)`. */
export function createCallBuilders<Kind extends EnvelopeKind>(
  family: Pick<Call<unknown, unknown, Kind>, 'envelope' | 'sessionHeader'>,
) {
  const row =
    (method: Call['method']) =>
    <const F extends Fields, Data = unknown>(
      path: string,
      fields: F,
      { response = {}, ...traits }: CallOptions<Data> = {},
    ): Call<RequestOf<F>, Data, Kind> => ({
      method,
      path,
      fields,
      ...family,
      session: 'needed',
      noRetry: false,
      polled: false,
      ...traits,
      response,
    });
  return { get: row('GET'), post: row('POST') };
}
