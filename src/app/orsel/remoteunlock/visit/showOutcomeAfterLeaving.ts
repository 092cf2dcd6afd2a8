import type { CardDeviceInfoModel } from '@orsel/devices/CardDeviceInfoModel';
import { EventType } from '@orsel/foundation/constants/EventType';
import { notifications } from '@orsel/foundation/constants/notifications';
import { AppEventBus } from '@orsel/foundation/events/AppEventBus';
import { currentSignInId } from '@orsel/foundation/session/signOutCallbacks';
import { getOpenVisits, hasNextVisitor } from '@orsel/framework/lock/doorScreens';
import { captionOf } from '../answer/VisitCaption';
import { isVisitOver } from '../outcomes';
import { fetchVisitor, type Visitor } from './Visitor';

const { HOME_NOTIFY_TYPE_REMOTE_UNLOCK_D1: D1_RING } = notifications;

const POLL_INTERVAL_MS = 2000;
/** No lock waits this long for an answer, so every visit is over by then. */
const OUTCOME_TIMEOUT_MS = 180_000;

interface LateOutcomeOptions {
  /** For users who have already been told that the door didn't open. */
  onlyIfOpened?: boolean;
}

/**
 * For users who leave the visitor's screen after typing the password: shows the outcome on the home screen,
 * because the door may still be closed.
 */
export async function showOutcomeAfterLeaving(
  visitor: Visitor,
  card: CardDeviceInfoModel,
  { onlyIfOpened = false }: LateOutcomeOptions = {},
): Promise<void> {
  const { name: title } = card;
  const signInId = currentSignInId();
  const end = Date.now() + OUTCOME_TIMEOUT_MS;
  let isLast = false;
  while (!isLast) {
    // Timers are suspended in the background. When the user returns, the loop sends one more request, even
    // after `end`.
    isLast = Date.now() > end;
    // `true`: this user has answered the visitor.
    const { data: outcome } = await visitor.fetchOutcome(true);
    const isReplaced = outcome?.state === 'replaced';
    const { data: next } = isReplaced ? await fetchVisitor(card) : {};
    // If the user has opened this visitor's screen again, it shows the outcome itself.
    const isOpenAgain = getOpenVisits().some(({ tid }) => tid === visitor.tid);
    if (isOpenAgain || currentSignInId() !== signInId) {
      return;
    }
    if (isReplaced) {
      if (next && !onlyIfOpened) {
        // The visitor has rung again at a D1 lock. This event opens the visitor's screen, like a tap on the
        // notification.
        AppEventBus.emit(EventType.EVENT_TYPE_ON_NOTICE_HANDLE, { type: D1_RING, data: card.sn });
      }
      return;
    }
    if (outcome && (outcome.state === 'retryPassword' || isVisitOver(outcome.state))) {
      if (onlyIfOpened && outcome.state !== 'opened') {
        return;
      }
      // The screen of the next visitor may already be open.
      const isPreviousVisitor = hasNextVisitor(card.sn, visitor.tid);
      if (isPreviousVisitor && outcome.state === 'cancelled') {
        // Unlike D1 locks, this lock has cancelled the request because the visitor rang again.
        return;
      }
      const message = outcome.homeMessage ?? captionOf(outcome.state).text;
      const content = isPreviousVisitor ? `上一位访客：${message}` : message;
      AppEventBus.emit(EventType.EVENT_TYPE_ON_REMOTE_UNLOCK_OTHER_OPT, { title, content });
      return;
    }
    await new Promise((resolve) => setTimeout(resolve, POLL_INTERVAL_MS));
  }
}
