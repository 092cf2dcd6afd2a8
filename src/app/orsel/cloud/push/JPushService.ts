import { EventType } from '@orsel/foundation/constants/EventType';
import { AppEventBus } from '@orsel/foundation/events/AppEventBus';
import { Log } from '@orsel/foundation/log/Log';
import { pushMessages } from './JPushMessageController';
import { JPushMessageManager } from './JPushMessageManager';
import { parseNotice } from './parseNotice';

/** Listens to the phone's push service. */
export class JPushService {
  private static instance?: JPushService;
  private subscriptions?: readonly (() => void)[];

  static getInstance(): JPushService {
    JPushService.instance ??= new JPushService();
    return JPushService.instance;
  }

  static setInstanceNull(): void {
    JPushService.instance?.release();
    JPushService.instance = undefined;
  }

  init(): void {
    const pushManager = new JPushMessageManager();
    this.subscriptions ??= [
      pushManager.addListener('OnJPushReceiveMessage', (text) =>
        pushMessages().handleJPushReceiveMessage(text),
      ),
      pushManager.addListener('vosk-notification-click', onNoticeClick),
    ];
  }

  release(): void {
    for (const unsubscribe of this.subscriptions ?? []) {
      unsubscribe();
    }
    this.subscriptions = undefined;
  }
}

function onNoticeClick(extras: string): void {
  const notice = parseNotice(extras);
  Log('A tapped notification of type', notice?.type);
  if (notice) {
    AppEventBus.emit(EventType.EVENT_TYPE_ON_NOTICE_HANDLE, notice);
  }
}
