import { logUnexpectedError } from '../log/logUnexpectedError';
import type { EventName, EventPayloads } from './EventPayloads';

type Handler<Name extends EventName> = (payload: EventPayloads[Name]) => void;

/** Arrays are replaced, not modified, because `emit` may be iterating over them. */
const handlers = new Map<EventName, readonly Handler<never>[]>();

/** Sends events between parts of the app that don't import each other. Listeners run synchronously. */
export const AppEventBus = {
  emit<Name extends EventName>(
    name: Name,
    // Optional for events without a payload.
    ...[payload]: undefined extends EventPayloads[Name]
      ? [payload?: EventPayloads[Name]]
      : [payload: EventPayloads[Name]]
  ): void {
    for (const handler of handlers.get(name) ?? []) {
      // An earlier handler may have removed this one, for example by closing its screen.
      if (!handlers.get(name)?.includes(handler)) {
        continue;
      }
      try {
        handler(payload as never);
      } catch (error) {
        logUnexpectedError(`A listener threw an error for the event ${name}`, error);
      }
    }
  },

  /** Returns an unsubscribe function. */
  addListener<Name extends EventName>(name: Name, handler: Handler<Name>): () => void {
    // A new function each time, so that the same handler can be added twice and removed separately.
    const listener: Handler<Name> = (payload) => handler(payload);
    handlers.set(name, [...(handlers.get(name) ?? []), listener]);
    return () => {
      handlers.set(name, handlers.get(name)?.filter((other) => other !== listener) ?? []);
    };
  },
};
