import { Log_W } from '@orsel/foundation/log/Log';
import type { BasePageStore } from '@orsel/framework/BasePageStore';
import { generalLocks } from '@orsel/generallock/GeneralLocalManagerController';
import type { VideoLink } from './VideoLink';

/** Gives the camera time to adjust to the light. */
const SNAPSHOT_DELAY_MS = 2000;
const MAX_ATTEMPTS = 3;

/**
 * Takes a picture for the record of the visit and uploads it to `imageUrl`. If the lock has already uploaded
 * a picture there, that one stays.
 */
export function uploadVisitSnapshot(
  store: BasePageStore,
  link: VideoLink,
  imageUrl: string,
  attemptsLeft = MAX_ATTEMPTS,
): void {
  store.runAfter(SNAPSHOT_DELAY_MS, async () => {
    const path = await link.takeSnapshot().catch((error) => {
      Log_W('The picture of the door could not be saved', error);
    });
    if (path) {
      generalLocks().uploadVideoSnapshot(path, imageUrl);
    } else if (attemptsLeft > 1 && link.hasPicture) {
      uploadVisitSnapshot(store, link, imageUrl, attemptsLeft - 1);
    }
  });
}
