import { BLEException } from '@orsel/foundation/errors/BLEException';
import { AppEventBus } from '@orsel/foundation/events/AppEventBus';
import type { EventName, EventPayloads } from '@orsel/foundation/events/EventPayloads';
import { timeLimit } from '@platform/startTimeout';

/** What is made of each event: the news, nothing when it isn't the one meant, or a failure. */
type Readers<News> = {
  readonly [Name in EventName]?: (payload: EventPayloads[Name]) => News | undefined;
};

export interface Waiting {
  /** Milliseconds. */
  readonly patience: number;
  /** Ends the waiting before that. */
  readonly signal?: AbortSignal;
}

/** Nothing came in the time that there was. */
export class NoNews extends BLEException {
  constructor() {
    super(BLEException.ERROR_BLE_ERROR, 'Nothing has come');
  }
}

/** Does something, and gives the first news that comes of it. */
export function newsOf<News>(
  act: () => Promise<unknown>,
  readers: Readers<News>,
  { patience, signal }: Waiting,
): Promise<News> {
  return new Promise((resolve, reject) => {
    const end = (settle: () => void) => {
      for (const stop of stops) {
        stop();
      }
      settle();
    };
    const fail = (reason: unknown) => end(() => reject(reason));
    const callOff = () => fail(new Error('Called off'));

    const stops = (Object.keys(readers) as EventName[]).map((name) =>
      AppEventBus.addListener(name, (payload) => {
        try {
          const news = readers[name]?.(payload as never);
          if (news !== undefined) {
            end(() => resolve(news));
          }
        } catch (reason) {
          fail(reason);
        }
      }),
    );
    signal?.addEventListener('abort', callOff);
    stops.push(
      timeLimit(patience, () => fail(new NoNews())),
      () => signal?.removeEventListener('abort', callOff),
    );

    if (signal?.aborted) {
      callOff();
    } else {
      act().catch(fail);
    }
  });
}
