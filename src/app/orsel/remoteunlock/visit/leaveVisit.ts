import type { CardDeviceInfoModel } from '@orsel/devices/CardDeviceInfoModel';
import { EventType } from '@orsel/foundation/constants/EventType';
import { AppEventBus } from '@orsel/foundation/events/AppEventBus';
import { timestampToDate } from '@orsel/foundation/utils/DateTimeUtils';
import type { BasePageStore } from '@orsel/framework/BasePageStore';
import type { VisitOutcome } from '../outcomes';
import { toVisitor } from './openVisitorPage';
import { visitorAt } from './Visitor';

/** In milliseconds. Who reads it later has had the phone in a pocket. */
const LONGEST_VISIT = 300_000;

/**
 * Closes the screen of a visitor who needs no answer any more. The home screen says why. A lock also
 * cancels a request when the visitor rings again: they still wait, and the screen is theirs.
 */
export async function leaveVisit(
  store: BasePageStore,
  card: CardDeviceInfoModel,
  { state, news = '' }: VisitOutcome,
  rangAt: number,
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
  const isOld = Date.now() - rangAt > LONGEST_VISIT;
  const content = isOld ? `${timestampToDate(rangAt)}\n${news}` : news;
  AppEventBus.emit(EventType.EVENT_TYPE_ON_REMOTE_UNLOCK_OTHER_OPT, { title: card.name, content });
  store.pageView.goBack();
}
