import { EventType } from '@orsel/foundation/constants/EventType';
import { AppEventBus } from '@orsel/foundation/events/AppEventBus';
import { Log } from '@orsel/foundation/log/Log';
import { BaseController } from '@orsel/foundation/results/BaseController';
import { tryParse } from '@orsel/foundation/utils/tryParse';
import { toPushEvent } from './PushEvent';
import { parsePushMessage } from './PushMessage';

/** Tells the screens what the platform's messages mean to them. */
export class JPushMessageController extends BaseController {
  /** One event at most for each message; none for what can't be read. */
  handleJPushReceiveMessage(text: string | null): void {
    const event = tryParse('A push message', () => {
      const message = parsePushMessage(text ?? '');
      // No more than this: messages may hold passwords.
      Log('A push message of type', message.type);
      return toPushEvent(message);
    });
    if (event) {
      AppEventBus.emit(EventType.EVENT_TYPE_ON_RECEIVE_PUSH_MESSAGE, event);
    }
  }
}

export const pushMessages = () => JPushMessageController.getInstance();
