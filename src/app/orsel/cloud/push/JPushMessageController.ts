import { EventType } from '@orsel/foundation/constants/EventType';
import { AppEventBus } from '@orsel/foundation/events/AppEventBus';
import { Log } from '@orsel/foundation/log/Log';
import { BaseController } from '@orsel/foundation/results/BaseController';
import { readable } from '@orsel/foundation/utils/readable';
import { pushEventOf } from './PushEvent';
import { pushMessageOf } from './PushMessage';

/** Tells the screens what the platform's messages mean to them. */
export class JPushMessageController extends BaseController {
  /** One event at most for each message; none for what can't be read. */
  handleJPushReceiveMessage(text: string | null): void {
    Log('handleJPushReceiveMessage message -> ', text);
    const event = readable('A push message', () => pushEventOf(pushMessageOf(text ?? '')));
    if (event) {
      AppEventBus.emit(EventType.EVENT_TYPE_ON_RECEIVE_PUSH_MESSAGE, event);
    }
  }
}
