// The response formats of the back ends. Result code 0 means success.

/** Main back end, with General locks and purchases. */
export interface EnvelopeA<Data = unknown> {
  resultCode: number;
  msg?: string;
  data: Data;
  /** The back end's clock in milliseconds. Missing in most responses. */
  time?: number;
}

/** Back end of D1 locks, sanitizers and the device catalogue. Also a D1 lock on its hotspot. */
export interface EnvelopeB<Data = unknown> {
  code: number;
  desc?: string;
  data: Data;
}

/** Response of the URL in a J2 lock's binding code. */
export interface EnvelopeC {
  ret: number;
  error?: string;
  data?: unknown;
  /** Last digits of the phone number that received the SMS. */
  phone?: string;
}

export interface Envelopes<Data> {
  A: EnvelopeA<Data>;
  B: EnvelopeB<Data>;
}
export type EnvelopeKind = keyof Envelopes<unknown>;
