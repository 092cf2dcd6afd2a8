import type { CardDeviceInfoModel } from '@orsel/devices/CardDeviceInfoModel';
import { EventType } from '@orsel/foundation/constants/EventType';
import { AppEventBus } from '@orsel/foundation/events/AppEventBus';
import type { BasePageStore } from '@orsel/framework/BasePageStore';

/** Closes the screen of a visitor who needs no answer any more. The home screen says why. */
export function tellAtHome(store: BasePageStore, card: CardDeviceInfoModel, content: string): void {
  AppEventBus.emit(EventType.EVENT_TYPE_ON_REMOTE_UNLOCK_OTHER_OPT, { title: card.name, content });
  store.pageView.goBack();
}
