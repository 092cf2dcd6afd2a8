import type { CardDeviceInfoModel } from '@orsel/devices/CardDeviceInfoModel';
import type { NoticeData } from '@orsel/foundation/session/NoticeData';
import type { BasePageStore } from '@orsel/framework/BasePageStore';
import {
  listenForRings,
  type RingOptions,
  reemitNotice,
} from '@orsel/framework/lock/listenForRings';
import { Poll } from '@orsel/framework/Poll';
import { addAppStateListener } from '@platform/appState';
import { openVisitorPage } from './openVisitorPage';
import { fetchVisitor, type Visitor } from './Visitor';

interface NextRingOptions extends Required<Omit<RingOptions, 'onOwnDoorRing'>> {
  /** For locks whose visitors are answered on a screen of another kind. */
  onNextVisitor?: (next: Visitor) => void;
}

/**
 * Whoever rings now takes the place of a screen that deals with their door, once the user has tapped the
 * notification or is back from the pocket. Gives back the function that forgets such a tap.
 */
export function followNextRing(
  store: BasePageStore,
  card: CardDeviceInfoModel,
  {
    canBeReplaced,
    tid,
    onNextVisitor = (next) => openVisitorPage(store, card, next),
  }: NextRingOptions,
): () => void {
  /** Of somebody who isn't known yet. Should the screen go first, the home screen leads to them. */
  let tapped: NoticeData | undefined;
  const door = new Poll(store, {
    fetch: () => fetchVisitor(card),
    onSuccess: (next) => {
      tapped = undefined;
      if (next && next.tid !== (tid() ?? next.tid)) {
        door.stop();
        onNextVisitor(next);
      }
    },
    intervalMs: 2000,
    shouldStopOnSuccess: true,
  });
  listenForRings(store, card, {
    canBeReplaced,
    tid,
    onOwnDoorRing: (notice) => {
      tapped = notice;
      door.start();
    },
  });
  // The question waits for the user's return. An iPhone's control centre doesn't bring it up.
  store.untilUnmount(addAppStateListener((state) => state === 'background' && door.start()));
  store.untilUnmount(() => tapped && reemitNotice(tapped));
  return () => {
    tapped = undefined;
  };
}
