import { folders } from '@platform/files';

/**
 * The app's working folders. They stand among the caches, of which no phone makes a backup, and which it
 * empties when it needs room: everything in them can be had again. Whoever uses one creates it. Those that
 * end in "/" hold a folder for each lock, named by its device id.
 */
export const AppFilePaths = {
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
    return `${folders.caches}/encTheme/`;
  },
  get DECRYPT_THEME_PATH() {
    return `${folders.caches}/decTheme/`;
  },
  get ENCRYPT_VOICE_FILE_PATH() {
    return `${folders.caches}/encVoiceFile/`;
  },
  /** Voice messages that are about to be uploaded. */
  get VOICE_FILE_TEMP_PATH() {
    return `${folders.caches}/voiceFileTemp/`;
  },
  get DECRYPT_VOICE_FILE_PATH() {
    return `${folders.caches}/decVoiceFile/`;
  },
  get GIFS_FILE_PATH() {
    return `${folders.caches}/gifs/`;
  },
  get AUDIO_FILE_PATH() {
    return `${folders.caches}/audio/`;
  },
};
