import { Log_W } from '@orsel/foundation/log/Log';
import type { BasePageStore } from '@orsel/framework/BasePageStore';
import { generalLocks } from '@orsel/generallock/GeneralLocalManagerController';
import type { VideoLink } from './VideoLink';

/** In milliseconds: the first pictures of a lock's camera are dark. */
const SNAPSHOT_DELAY_MS = 2000;
const TRIES = 3;

/** The record of a visit gets a picture, unless the lock has left one at its address. */
export function uploadVisitSnapshot(
  store: BasePageStore,
  link: VideoLink,
  imageUrl: string,
  tries = TRIES,
): void {
  store.runAfter(SNAPSHOT_DELAY_MS, async () => {
    const path = await link.takeSnapshot().catch((error) => {
      Log_W('The door can not be photographed', error);
    });
    if (path) {
      generalLocks().uploadVideoSnapshot(path, imageUrl);
    } else if (tries > 1 && link.hasPicture) {
      uploadVisitSnapshot(store, link, imageUrl, tries - 1);
    }
  });
}
