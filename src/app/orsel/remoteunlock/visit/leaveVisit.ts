import type { CardDeviceInfoModel } from '@orsel/devices/CardDeviceInfoModel';
import { EventType } from '@orsel/foundation/constants/EventType';
import { AppEventBus } from '@orsel/foundation/events/AppEventBus';
import { timestampToDate } from '@orsel/foundation/utils/DateTimeUtils';
import type { BasePageStore } from '@orsel/framework/BasePageStore';
import type { VisitOutcome } from '../outcomes';
import { openVisitorPage } from './openVisitorPage';
import { fetchVisitor } from './Visitor';

/**
 * Messages about older visits contain the time of the ring, because the app was probably in the background.
 */
const OLD_VISIT_AGE_MS = 300_000;

/**
 * Closes the screen of a visitor who needs no answer any more, and shows the reason on the home screen. If
 * the lock has cancelled the request because the visitor rang again, opens the new request instead.
 */
export async function leaveVisit(
  store: BasePageStore,
  card: CardDeviceInfoModel,
  { state, homeMessage = '' }: VisitOutcome,
  rangAt: number,
): Promise<void> {
  if (state === 'cancelled') {
    const { data: next } = await fetchVisitor(card);
    if (store.isUnmounted) {
      return;
    }
    if (next) {
      openVisitorPage(store, card, next);
      return;
    }
  }
  const isOld = Date.now() - rangAt > OLD_VISIT_AGE_MS;
  const content = isOld ? `${timestampToDate(rangAt)}\n${homeMessage}` : homeMessage;
  AppEventBus.emit(EventType.EVENT_TYPE_ON_REMOTE_UNLOCK_OTHER_OPT, { title: card.name, content });
  store.pageView.goBack();
}
