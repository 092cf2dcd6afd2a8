/*
 * Turns events of `AppEventBus` into a promise for one operation. `waitForEvent` subscribes the
 * handlers, starts the timer and then calls `start`; the first result, exception, timeout, abort
 * or failure of `start` settles the promise. What `start` resolves with is ignored, as the result
 * comes from a handler.
 */
import { BLEException } from '@orsel/foundation/errors/BLEException';
import { AppEventBus } from '@orsel/foundation/events/AppEventBus';
import type { EventName, EventPayloads } from '@orsel/foundation/events/EventPayloads';
import { startTimeout } from '@platform/startTimeout';

/** A handler returns the result, or undefined to keep waiting. If it throws, the wait fails. */
type EventHandlers<Result> = {
  readonly [Name in EventName]?: (payload: EventPayloads[Name]) => Result | undefined;
};

export interface WaitOptions {
  readonly timeoutMs: number;
  readonly signal?: AbortSignal;
}

export class BleTimeoutError extends BLEException {
  constructor() {
    super(BLEException.ERROR_BLE_ERROR, 'Nothing has come');
  }
}

/** Calls `start` and resolves with the first result that a handler returns. Rejects if `start` fails. */
export function waitForEvent<Result>(
  start: () => Promise<unknown>,
  handlers: EventHandlers<Result>,
  { timeoutMs, signal }: WaitOptions,
): Promise<Result> {
  return new Promise((resolve, reject) => {
    const finish = (settle: () => void) => {
      // Cleans up before settling, so that a later event or the timer can't reach a wait that is
      // over.
      for (const cleanup of cleanups) {
        cleanup();
      }
      settle();
    };
    const fail = (reason: unknown) => finish(() => reject(reason));
    const abort = () => fail(new Error('Cancelled'));

    const cleanups = (Object.keys(handlers) as EventName[]).map((name) =>
      AppEventBus.addListener(name, (payload) => {
        try {
          const result = handlers[name]?.(payload as never);
          // `false`, `0` and `null` count as results and end the wait.
          if (result !== undefined) {
            finish(() => resolve(result));
          }
        } catch (error) {
          fail(error);
        }
      }),
    );
    signal?.addEventListener('abort', abort);
    cleanups.push(
      startTimeout(timeoutMs, () => fail(new BleTimeoutError())),
      () => signal?.removeEventListener('abort', abort),
    );

    // A signal that is already aborted fires no `abort` event, so it is checked here, and `start`
    // is not called.
    if (signal?.aborted) {
      abort();
    } else {
      start().catch(fail);
    }
  });
}
