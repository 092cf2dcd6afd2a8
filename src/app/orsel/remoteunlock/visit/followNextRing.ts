import type { CardDeviceInfoModel } from '@orsel/devices/CardDeviceInfoModel';
import type { BasePageStore } from '@orsel/framework/BasePageStore';
import { followRings } from '@orsel/framework/lock/followRings';
import { toVisitor } from './toVisitor';
import { visitorAt } from './visitorAt';

/**
 * Whoever rings now takes the place of a screen that deals with their door, once the user has tapped the
 * notification. `givesWay`: no other visitor waits there.
 */
export function followNextRing(
  store: BasePageStore,
  card: CardDeviceInfoModel,
  givesWay: () => boolean,
): void {
  followRings(store, card, {
    givesWay,
    onRingHere: () =>
      store.request(visitorAt(card), {
        take: (next) => {
          if (next) {
            toVisitor(store, card, next);
          }
        },
      }),
  });
}
