import type { CardDeviceInfoModel } from '@orsel/devices/CardDeviceInfoModel';
import type { NoticeData } from '@orsel/foundation/session/NoticeData';
import type { BasePageStore } from '@orsel/framework/BasePageStore';
import { followRings, type RingOptions, tellAgain } from '@orsel/framework/lock/listenForRings';
import { Poll } from '@orsel/framework/Poll';
import { addAppStateListener } from '@platform/appState';
import { toVisitor } from './openVisitorPage';
import { type Visitor, visitorAt } from './Visitor';

interface NextRingOptions extends Required<Omit<RingOptions, 'onRingHere'>> {
  /** For locks whose visitors are answered on a screen of another kind. */
  lead?: (next: Visitor) => void;
}

/**
 * Whoever rings now takes the place of a screen that deals with their door, once the user has tapped the
 * notification or is back from the pocket. Gives back the function that forgets such a tap.
 */
export function followNextRing(
  store: BasePageStore,
  card: CardDeviceInfoModel,
  { givesWay, tid, lead = (next) => toVisitor(store, card, next) }: NextRingOptions,
): () => void {
  /** Of somebody who isn't known yet. Should the screen go first, the home screen leads to them. */
  let tapped: NoticeData | undefined;
  const door = new Poll(store, {
    ask: () => visitorAt(card),
    take: (next) => {
      tapped = undefined;
      if (next && next.tid !== (tid() ?? next.tid)) {
        door.stop();
        lead(next);
      }
    },
    gap: 2000,
    untilAnswered: true,
  });
  followRings(store, card, {
    givesWay,
    tid,
    onRingHere: (notice) => {
      tapped = notice;
      door.start();
    },
  });
  // The question waits for the user's return. An iPhone's control centre doesn't bring it up.
  store.untilUnmount(addAppStateListener((state) => state === 'background' && door.start()));
  store.untilUnmount(() => tapped && tellAgain(tapped));
  return () => {
    tapped = undefined;
  };
}
