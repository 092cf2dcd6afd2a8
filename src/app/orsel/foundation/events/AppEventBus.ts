import { logUnexpectedError } from '../log/logUnexpectedError';
import type { EventName, EventPayloads } from './EventPayloads';

type Handler<Name extends EventName> = (payload: EventPayloads[Name]) => void;

/** Lists are replaced, never changed, so one that is being gone through stays whole. */
const handlers = new Map<EventName, readonly Handler<never>[]>();

/**
 * Carries the news of `EventType` between parts that don't know each other. Everybody hears an event
 * before `emit` returns; what nobody listens for is lost.
 */
export const AppEventBus = {
  emit<Name extends EventName>(
    name: Name,
    ...[payload]: undefined extends EventPayloads[Name]
      ? [payload?: EventPayloads[Name]]
      : [payload: EventPayloads[Name]]
  ): void {
    for (const handler of handlers.get(name) ?? []) {
      // A handler may take off others, of a screen that it closes.
      if (!handlers.get(name)?.includes(handler)) {
        continue;
      }
      try {
        handler(payload as never);
      } catch (error) {
        logUnexpectedError(`A listener failed on the event ${name}`, error);
      }
    }
  },

  /** Gives back the function that ends the subscription. */
  addListener<Name extends EventName>(name: Name, handler: Handler<Name>): () => void {
    const own: Handler<Name> = (payload) => handler(payload);
    handlers.set(name, [...(handlers.get(name) ?? []), own]);
    return () => {
      handlers.set(name, handlers.get(name)?.filter((other) => other !== own) ?? []);
    };
  },
};
