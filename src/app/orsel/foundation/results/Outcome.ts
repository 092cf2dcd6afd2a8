import type { BaseException } from '../errors/BaseException';

/** How an operation ended: with what it was asked for, or why not. */
export type Outcome<Data> =
  | { readonly data: Data; readonly failure?: undefined }
  | { readonly data?: undefined; readonly failure: BaseException };

/** An operation under way. It never rejects, so whoever doesn't care may leave it alone. */
export type Operation<Data> = Promise<Outcome<Data>>;
