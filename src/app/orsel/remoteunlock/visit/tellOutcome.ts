import type { CardDeviceInfoModel } from '@orsel/devices/CardDeviceInfoModel';
import { EventType } from '@orsel/foundation/constants/EventType';
import { AppEventBus } from '@orsel/foundation/events/AppEventBus';
import { presentAccount } from '@orsel/foundation/session/accountServices';
import { captionOf } from '../answer/VisitCaption';
import { isOver } from '../outcomes';
import type { Visitor } from './visitorAt';

/** In milliseconds. */
const GAP = 2000;
/** No lock waits longer for an answer. */
const PATIENCE = 180_000;

/**
 * For a user who has typed the password and left the visitor's screen: the home screen tells what has come of
 * it. Otherwise somebody may stand outside whom they believe to be in.
 */
export async function tellOutcome(
  visitor: Visitor,
  { name: title }: CardDeviceInfoModel,
): Promise<void> {
  const account = presentAccount();
  const end = Date.now() + PATIENCE;
  let isLast = false;
  while (!isLast) {
    // Behind other apps a phone lets no timer run: it is asked once more on return, however late that is.
    isLast = Date.now() > end;
    const { data: outcome } = await visitor.outcome(true);
    if (presentAccount() !== account || outcome?.state === 'replaced') {
      return;
    }
    if (outcome && (outcome.state === 'mistyped' || isOver(outcome.state))) {
      const content = outcome.news ?? captionOf(outcome.state).text;
      AppEventBus.emit(EventType.EVENT_TYPE_ON_REMOTE_UNLOCK_OTHER_OPT, { title, content });
      return;
    }
    await new Promise((pass) => setTimeout(pass, GAP));
  }
}
