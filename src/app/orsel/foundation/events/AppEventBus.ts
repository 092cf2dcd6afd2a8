import { logFault } from '../log/logFault';

/** Each subscriber names the payload that it expects; the bus can't check it. */
type Handler = (payload: never) => void;

/** Lists are replaced, never changed, so one that is being gone through stays whole. */
const handlers = new Map<string, readonly Handler[]>();

/**
 * Carries news between parts that don't know each other: the events of `EventType`, and the reports
 * of controllers under the names that their callers chose. Everybody hears an event before `emit`
 * returns; what nobody listens for is lost.
 */
export const AppEventBus = {
  emit(name: string, payload?: unknown): void {
    for (const handler of handlers.get(name) ?? []) {
      // A handler may take off others, of a screen that it closes.
      if (!handlers.get(name)?.includes(handler)) {
        continue;
      }
      try {
        handler(payload as never);
      } catch (fault) {
        logFault(`A listener failed on the event ${name}`, fault);
      }
    }
  },

  addListener(name: string, handler: Handler): void {
    handlers.set(name, [...(handlers.get(name) ?? []), handler]);
  },

  /** Ends one subscription of the handler. */
  removeListener(name: string, handler: Handler): void {
    const left = [...(handlers.get(name) ?? [])];
    const index = left.lastIndexOf(handler);
    if (index >= 0) {
      left.splice(index, 1);
      handlers.set(name, left);
    }
  },
};
