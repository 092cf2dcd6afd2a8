import { folders } from '@platform/files';

/**
 * The app's working folders. They are in the cache, which the system can clear at any time. So store only
 * files here that the app can download or create again.
 * Create a folder before you use it. Folders ending in "/" have a subfolder for each lock, named after its
 * device ID.
 */
export const AppFilePaths = {
  get IMAGE_VIEWER_DOWNLOAD_PATH() {
    return `${folders.caches}/images`;
  },
  get VIDEO_VIEWER_DOWNLOAD_PATH() {
    return `${folders.caches}/videos`;
  },
  /** Snapshots of the door video. */
  get VIDEO_STREAM_SCREENSHOT_PATH() {
    return `${folders.caches}/tmp/screenshot`;
  },
  get ENCRYPT_THEME_PATH() {
    return `${folders.caches}/encTheme/`;
  },
  get DECRYPT_THEME_PATH() {
    return `${folders.caches}/decTheme/`;
  },
  get ENCRYPT_VOICE_FILE_PATH() {
    return `${folders.caches}/encVoiceFile/`;
  },
  /** Voice messages to be uploaded. */
  get VOICE_FILE_TEMP_PATH() {
    return `${folders.caches}/voiceFileTemp/`;
  },
  get DECRYPT_VOICE_FILE_PATH() {
    return `${folders.caches}/decVoiceFile/`;
  },
  /** The app stores nothing here, but clears the folder. */
  get GIFS_FILE_PATH() {
    return `${folders.caches}/gifs/`;
  },
  /** Not used. */
  get AUDIO_FILE_PATH() {
    return `${folders.caches}/audio/`;
  },
};
