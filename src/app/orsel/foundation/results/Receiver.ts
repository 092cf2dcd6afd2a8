import type { BaseException } from '../errors/BaseException';
import type { BaseResponse } from './BaseResponse';

export interface ResultStore {
  onFinish(response: BaseResponse): void;
  onError(failure: BaseException): void;
}

/**
 * Who hears how an operation ended: a store, whoever listens on the `AppEventBus` under one of two
 * names, or nobody. The operation does its work in any case.
 */
export type Receiver = ResultStore | readonly [finish: string, error: string] | null;
