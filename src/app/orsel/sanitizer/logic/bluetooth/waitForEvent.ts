import { BLEException } from '@orsel/foundation/errors/BLEException';
import { AppEventBus } from '@orsel/foundation/events/AppEventBus';
import type { EventName, EventPayloads } from '@orsel/foundation/events/EventPayloads';
import { startTimeout } from '@platform/startTimeout';

/** What is made of each event: the news, nothing when it isn't the one meant, or a failure. */
type EventHandlers<News> = {
  readonly [Name in EventName]?: (payload: EventPayloads[Name]) => News | undefined;
};

export interface WaitOptions {
  /** Milliseconds. */
  readonly timeoutMs: number;
  /** Ends the waiting before that. */
  readonly signal?: AbortSignal;
}

/** Nothing came in the time that there was. */
export class BleTimeoutError extends BLEException {
  constructor() {
    super(BLEException.ERROR_BLE_ERROR, 'Nothing has come');
  }
}

/** Does something, and gives the first news that comes of it. */
export function waitForEvent<News>(
  send: () => Promise<unknown>,
  handlers: EventHandlers<News>,
  { timeoutMs, signal }: WaitOptions,
): Promise<News> {
  return new Promise((resolve, reject) => {
    const end = (settle: () => void) => {
      for (const stop of stops) {
        stop();
      }
      settle();
    };
    const fail = (reason: unknown) => end(() => reject(reason));
    const abort = () => fail(new Error('Called off'));

    const stops = (Object.keys(handlers) as EventName[]).map((name) =>
      AppEventBus.addListener(name, (payload) => {
        try {
          const news = handlers[name]?.(payload as never);
          if (news !== undefined) {
            end(() => resolve(news));
          }
        } catch (error) {
          fail(error);
        }
      }),
    );
    signal?.addEventListener('abort', abort);
    stops.push(
      startTimeout(timeoutMs, () => fail(new BleTimeoutError())),
      () => signal?.removeEventListener('abort', abort),
    );

    if (signal?.aborted) {
      abort();
    } else {
      send().catch(fail);
    }
  });
}
