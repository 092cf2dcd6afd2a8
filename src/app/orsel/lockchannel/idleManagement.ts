import { EventType } from '@orsel/foundation/constants/EventType';
import { AppEventBus } from '@orsel/foundation/events/AppEventBus';

/** Milliseconds without a command, after which the user is asked whether to go on. */
const PATIENCE = 120_000;

let timer: ReturnType<typeof setTimeout> | undefined;

/** Watches over a lock that is being managed: it is not to stay open to an unattended phone. */
export const idleManagement = {
  /** For every command that went out. */
  beginAnew(): void {
    clearTimeout(timer);
    timer = setTimeout(
      () => AppEventBus.emit(EventType.EVENT_TYPE_ON_SHOW_LOCK_MANAGE_TIME_OUT_POP),
      PATIENCE,
    );
  },

  end(): void {
    clearTimeout(timer);
  },
};
