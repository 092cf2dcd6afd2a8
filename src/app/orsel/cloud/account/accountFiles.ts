import { Log_W } from '@orsel/foundation/log/Log';
import { onNextSignOut } from '@orsel/foundation/session/signOutCallbacks';
import { clearPictureCache } from '@platform/picture';
import { FileManager } from '../bridges/FileManager';
import { SystemManager } from '../bridges/SystemManager';

/** Deletes the account's cached files at every sign-out. They include pictures of visitors and residents. */
export function removeFilesOnSignOut(): void {
  onNextSignOut(() => {
    // A callback runs only once, so this registers the next one.
    removeFilesOnSignOut();
    removeFiles();
  });
}

async function removeFiles() {
  try {
    const avatarRemoval = new SystemManager().clearAppCache();
    await Promise.all([new FileManager().cleanCacheFile(), clearPictureCache(), avatarRemoval]);
  } catch (error) {
    Log_W('Some files of an account could not be deleted', error);
  }
}
