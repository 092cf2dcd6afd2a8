// The three forms in which back ends answer. Result code 0 = success.

export interface EnvelopeA<Data = unknown> {
  resultCode: number;
  msg?: string;
  data: Data;
  /** The back end's clock in ms, where an answer needs one. */
  time?: number;
}

export interface EnvelopeB<Data = unknown> {
  code: number;
  desc?: string;
  data: Data;
}

/** The answer of the address in the binding code of a J2 lock. */
export interface EnvelopeC {
  ret: number;
  error?: string;
  data?: unknown;
  /** The number to which the SMS went. */
  phone?: string;
}

export interface Envelopes<Data> {
  A: EnvelopeA<Data>;
  B: EnvelopeB<Data>;
}
export type EnvelopeKind = keyof Envelopes<unknown>;
