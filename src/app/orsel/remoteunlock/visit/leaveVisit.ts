import type { CardDeviceInfoModel } from '@orsel/devices/CardDeviceInfoModel';
import { EventType } from '@orsel/foundation/constants/EventType';
import { AppEventBus } from '@orsel/foundation/events/AppEventBus';
import type { BasePageStore } from '@orsel/framework/BasePageStore';
import type { VisitOutcome } from '../outcomes';
import { toVisitor } from './toVisitor';
import { visitorAt } from './visitorAt';

/**
 * Closes the screen of a visitor who needs no answer any more. The home screen says why. A lock also
 * cancels a request when the visitor rings again: they still wait, and the screen is theirs.
 */
export async function leaveVisit(
  store: BasePageStore,
  card: CardDeviceInfoModel,
  { state, news: content = '' }: VisitOutcome,
): Promise<void> {
  if (state === 'cancelled') {
    const { data: next } = await visitorAt(card);
    if (store.hasEnded) {
      return;
    }
    if (next) {
      toVisitor(store, card, next);
      return;
    }
  }
  AppEventBus.emit(EventType.EVENT_TYPE_ON_REMOTE_UNLOCK_OTHER_OPT, { title: card.name, content });
  store.pageView.goBack();
}
