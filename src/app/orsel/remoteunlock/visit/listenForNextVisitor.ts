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

interface NextRingOptions extends Required<Omit<RingOptions, 'onOwnDoorNotice'>> {
  /** Called with the next visitor. By default, their screen replaces this one. */
  onNextVisitor?: (next: Visitor) => void;
}

/**
 * Until the screen closes, switches to the next visitor at this door whenever the user taps a notification or
 * returns to the app. Returns a function that discards a tapped notification.
 */
export function listenForNextVisitor(
  store: BasePageStore,
  card: CardDeviceInfoModel,
  {
    canBeReplaced,
    tid,
    onNextVisitor = (next) => openVisitorPage(store, card, next),
  }: NextRingOptions,
): () => void {
  /**
   * The tapped notification, until its visitor is loaded. If the screen closes first, the home screen handles
   * the notification.
   */
  let tappedNotice: NoticeData | undefined;
  const visitorPoll = new Poll(store, {
    fetch: () => fetchVisitor(card),
    onSuccess: (next) => {
      tappedNotice = undefined;
      // If the current visit's ID is unknown, `next` may be the same visit.
      if (next && next.tid !== (tid() ?? next.tid)) {
        // Drops the request that another `start` may have queued. `shouldStopOnSuccess` doesn't.
        visitorPoll.stop();
        onNextVisitor(next);
      }
    },
    intervalMs: 2000,
    shouldStopOnSuccess: true,
  });
  listenForRings(store, card, {
    canBeReplaced,
    tid,
    onOwnDoorNotice: (notice) => {
      tappedNotice = notice;
      visitorPoll.start();
    },
  });
  // A poll that is started in the background sends its first request when the user returns to the app.
  // The inactive state is ignored, because the iOS Control Centre causes it too.
  store.addCleanup(addAppStateListener((state) => state === 'background' && visitorPoll.start()));
  store.addCleanup(() => tappedNotice && reemitNotice(tappedNotice));
  return () => {
    tappedNotice = undefined;
  };
}
