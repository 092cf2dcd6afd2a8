import { isiOS } from '@orsel/foundation/screen/PlatformUtils';
import { folders } from '@platform/files';

const bulky = () => (isiOS() ? folders.caches : folders.externalFiles);

/**
 * The app's working folders. Whoever uses one creates it; clearing the cache removes them. Those that
 * end in "/" hold a folder for each lock, named by its device id.
 */
export const AppFilePaths = {
  // What the locks' cameras took stands among the caches, of which no phone makes a backup.
  get IMAGE_VIEWER_DOWNLOAD_PATH() {
    return `${folders.caches}/images`;
  },
  get VIDEO_VIEWER_DOWNLOAD_PATH() {
    return `${folders.caches}/videos`;
  },
  /** Snapshots of the door's video. */
  get VIDEO_STREAM_SCREENSHOT_PATH() {
    return `${folders.caches}/tmp/screenshot`;
  },
  get ENCRYPT_THEME_PATH() {
    return `${bulky()}/encTheme/`;
  },
  get DECRYPT_THEME_PATH() {
    return `${bulky()}/decTheme/`;
  },
  get ENCRYPT_VOICE_FILE_PATH() {
    return `${bulky()}/encVoiceFile/`;
  },
  /** Voice messages that are about to be uploaded. */
  get VOICE_FILE_TEMP_PATH() {
    return `${bulky()}/voiceFileTemp/`;
  },
  get DECRYPT_VOICE_FILE_PATH() {
    return `${bulky()}/decVoiceFile/`;
  },
  get GIFS_FILE_PATH() {
    return `${bulky()}/gifs/`;
  },
  get AUDIO_FILE_PATH() {
    return `${bulky()}/audio/`;
  },
};
