import type { BaseException } from '../errors/BaseException';

/** Result of an operation: either data or a failure. */
export type Outcome<Data> =
  | { readonly data: Data; readonly failure?: undefined }
  | { readonly data?: undefined; readonly failure: BaseException };

/** A running operation. It never rejects, so callers may ignore the result. */
export type Operation<Data> = Promise<Outcome<Data>>;
