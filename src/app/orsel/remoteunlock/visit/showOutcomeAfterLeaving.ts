import type { CardDeviceInfoModel } from '@orsel/devices/CardDeviceInfoModel';
import { EventType } from '@orsel/foundation/constants/EventType';
import { notifications } from '@orsel/foundation/constants/notifications';
import { AppEventBus } from '@orsel/foundation/events/AppEventBus';
import { currentSignInId } from '@orsel/foundation/session/signOutCallbacks';
import { hasNextVisitor } from '@orsel/framework/lock/doorScreens';
import { captionOf } from '../answer/VisitCaption';
import { isVisitOver } from '../outcomes';
import { fetchVisitor, type Visitor } from './Visitor';

const { HOME_NOTIFY_TYPE_REMOTE_UNLOCK_D1: D1 } = notifications;

/** In milliseconds. */
const POLL_INTERVAL_MS = 2000;
/** No lock waits longer for an answer. */
const OUTCOME_TIMEOUT_MS = 180_000;

/**
 * For a user who has typed the password and left the visitor's screen: the home screen tells what has come of
 * it. Otherwise somebody may stand outside whom they believe to be in.
 */
export async function showOutcomeAfterLeaving(
  visitor: Visitor,
  card: CardDeviceInfoModel,
): Promise<void> {
  const { name: title } = card;
  const signInId = currentSignInId();
  const end = Date.now() + OUTCOME_TIMEOUT_MS;
  let isLast = false;
  while (!isLast) {
    // Behind other apps a phone lets no timer run: it is asked once more on return, however late that is.
    isLast = Date.now() > end;
    const { data: outcome } = await visitor.outcome(true);
    const isReplaced = outcome?.state === 'replaced';
    const { data: next } = isReplaced ? await fetchVisitor(card) : {};
    if (currentSignInId() !== signInId) {
      return;
    }
    if (isReplaced) {
      if (next) {
        // They have rung again, and nobody has let them in.
        AppEventBus.emit(EventType.EVENT_TYPE_ON_NOTICE_HANDLE, { type: D1, data: card.sn });
      }
      return;
    }
    if (outcome && (outcome.state === 'retryPassword' || isVisitOver(outcome.state))) {
      // Otherwise it would be read as news of who is on the screen.
      const isFormer = hasNextVisitor(card.sn, visitor.tid);
      if (isFormer && outcome.state === 'cancelled') {
        // They have rung again.
        return;
      }
      const word = outcome.notice ?? captionOf(outcome.state).text;
      const content = isFormer ? `上一位访客：${word}` : word;
      AppEventBus.emit(EventType.EVENT_TYPE_ON_REMOTE_UNLOCK_OTHER_OPT, { title, content });
      return;
    }
    await new Promise((pass) => setTimeout(pass, POLL_INTERVAL_MS));
  }
}
