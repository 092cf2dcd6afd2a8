import { EventType } from '@orsel/foundation/constants/EventType';
import { AppEventBus } from '@orsel/foundation/events/AppEventBus';
import { Log, Log_W } from '@orsel/foundation/log/Log';
import { BaseController } from '@orsel/foundation/results/BaseController';
import { type PushEvent, pushEventOf } from './PushEvent';
import { pushMessageOf } from './PushMessage';

/** Tells the screens what the platform's messages mean to them. */
export class JPushMessageController extends BaseController {
  /** One event at most for each message; none for what can't be read. */
  handleJPushReceiveMessage(text: string | null): void {
    Log('handleJPushReceiveMessage message -> ', text);
    const event = eventOf(text);
    if (event) {
      AppEventBus.emit(EventType.EVENT_TYPE_ON_RECEIVE_PUSH_MESSAGE, event);
    }
  }
}

function eventOf(text: string | null): PushEvent | undefined {
  try {
    return pushEventOf(pushMessageOf(text ?? ''));
  } catch (fault) {
    Log_W('A message of the push service cannot be read', fault);
    return undefined;
  }
}
