import { EventType } from '@orsel/foundation/constants/EventType';
import { AppEventBus } from '@orsel/foundation/events/AppEventBus';

/** Milliseconds without a command before the user is asked whether to continue. */
const IDLE_TIMEOUT_MS = 120_000;

let timer: ReturnType<typeof setTimeout> | undefined;
let lastCommandTime = 0;

/** Detects an idle management session, so that nobody else can change the lock with an unattended phone. */
export const managementIdleTimer = {
  restart(): void {
    lastCommandTime = Date.now();
    clearTimeout(timer);
    timer = setTimeout(
      () => AppEventBus.emit(EventType.EVENT_TYPE_ON_SHOW_LOCK_MANAGE_TIME_OUT_POP),
      IDLE_TIMEOUT_MS,
    );
  },

  /**
   * Milliseconds since the timeout, negative before it. Compares clock times because timers pause in the
   * background.
   */
  get overdueMs(): number {
    return Date.now() - lastCommandTime - IDLE_TIMEOUT_MS;
  },

  stop(): void {
    clearTimeout(timer);
  },
};
