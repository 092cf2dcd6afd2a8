import { EventType } from '@orsel/foundation/constants/EventType';
import { AppEventBus } from '@orsel/foundation/events/AppEventBus';

/** Milliseconds without a command, after which the user is asked whether to go on. */
const IDLE_TIMEOUT_MS = 120_000;

let timer: ReturnType<typeof setTimeout> | undefined;
let lastCommand = 0;

/** Watches over a lock that is being managed: it is not to stay open to an unattended phone. */
export const managementIdleTimer = {
  /** For every command that went out. */
  restart(): void {
    lastCommand = Date.now();
    clearTimeout(timer);
    timer = setTimeout(
      () => AppEventBus.emit(EventType.EVENT_TYPE_ON_SHOW_LOCK_MANAGE_TIME_OUT_POP),
      IDLE_TIMEOUT_MS,
    );
  },

  /** Milliseconds since the user was to be asked. By the clock: the timer may have stood still in a pocket. */
  get overdueMs(): number {
    return Date.now() - lastCommand - IDLE_TIMEOUT_MS;
  },

  stop(): void {
    clearTimeout(timer);
  },
};
