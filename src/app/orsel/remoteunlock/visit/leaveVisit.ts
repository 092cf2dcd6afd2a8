import type { CardDeviceInfoModel } from '@orsel/devices/CardDeviceInfoModel';
import { EventType } from '@orsel/foundation/constants/EventType';
import { AppEventBus } from '@orsel/foundation/events/AppEventBus';
import { timestampToDate } from '@orsel/foundation/utils/DateTimeUtils';
import type { BasePageStore } from '@orsel/framework/BasePageStore';
import type { VisitOutcome } from '../outcomes';
import { openVisitorPage } from './openVisitorPage';
import { fetchVisitor } from './Visitor';

/** In milliseconds. Who reads it later has had the phone in a pocket. */
const LONGEST_VISIT = 300_000;

/**
 * Closes the screen of a visitor who needs no answer any more. The home screen says why. A lock also
 * cancels a request when the visitor rings again: they still wait, and the screen is theirs.
 */
export async function leaveVisit(
  store: BasePageStore,
  card: CardDeviceInfoModel,
  { state, notice = '' }: VisitOutcome,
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
  const isOld = Date.now() - rangAt > LONGEST_VISIT;
  const content = isOld ? `${timestampToDate(rangAt)}\n${notice}` : notice;
  AppEventBus.emit(EventType.EVENT_TYPE_ON_REMOTE_UNLOCK_OTHER_OPT, { title: card.name, content });
  store.pageView.goBack();
}
