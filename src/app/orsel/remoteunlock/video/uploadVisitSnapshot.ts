import { Log_W } from '@orsel/foundation/log/Log';
import type { BasePageStore } from '@orsel/framework/BasePageStore';
import { generalLocks } from '@orsel/generallock/GeneralLocalManagerController';
import type { VideoLink } from './VideoLink';

/** In milliseconds: the first pictures of a lock's camera are dark. */
const TO_GOOD_PICTURE = 2000;
const TRIES = 3;

/** The record of a visit gets a picture, unless the lock has left one at its address. */
export function keepPicture(
  store: BasePageStore,
  link: VideoLink,
  imageUrl: string,
  tries = TRIES,
): void {
  store.after(TO_GOOD_PICTURE, async () => {
    const path = await link.takeSnapshot().catch((failure) => {
      Log_W('The door can not be photographed', failure);
    });
    if (path) {
      generalLocks().uploadVideoSnapshot(path, imageUrl);
    } else if (tries > 1 && link.hasPicture) {
      keepPicture(store, link, imageUrl, tries - 1);
    }
  });
}
