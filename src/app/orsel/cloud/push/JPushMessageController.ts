import { EventType } from '@orsel/foundation/constants/EventType';
import { AppEventBus } from '@orsel/foundation/events/AppEventBus';
import { Log } from '@orsel/foundation/log/Log';
import { BaseController } from '@orsel/foundation/results/BaseController';
import { tryRead } from '@orsel/foundation/utils/tryRead';
import { toPushEvent } from './PushEvent';
import { parsePushMessage } from './PushMessage';

/** Converts push messages to events for the screens. */
export class JPushMessageController extends BaseController {
  handleJPushReceiveMessage(text: string | null): void {
    const event = tryRead('A push message', () => {
      const message = parsePushMessage(text ?? '');
      // Logs only the type, because messages may contain passwords.
      Log('A push message of type', message.type);
      return toPushEvent(message);
    });
    if (event) {
      AppEventBus.emit(EventType.EVENT_TYPE_ON_RECEIVE_PUSH_MESSAGE, event);
    }
  }
}

export const pushMessages = () => JPushMessageController.getInstance();
