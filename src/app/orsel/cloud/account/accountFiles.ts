import { Log_W } from '@orsel/foundation/log/Log';
import { onSignOut } from '@orsel/foundation/session/signOutCallbacks';
import { clearPictureCache } from '@platform/picture';
import { FileManager } from '../bridges/FileManager';
import { SystemManager } from '../bridges/SystemManager';

/** Who was at the door or lives there, and whatever else the phone keeps of the locks, goes with every account. */
export function removeFilesOnSignOut(): void {
  onSignOut(() => {
    removeFilesOnSignOut();
    removeFiles();
  });
}

async function removeFiles() {
  try {
    const avatars = new SystemManager().clearAppCache();
    await Promise.all([new FileManager().cleanCacheFile(), clearPictureCache(), avatars]);
  } catch (error) {
    Log_W('Files of an account are left on the phone', error);
  }
}
