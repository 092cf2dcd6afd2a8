import { Directory, File, Paths, UploadType } from 'expo-file-system';
import type { DeviceFiles, DeviceFolders } from './files.types';
import { resolveUrl } from './resolveUrl';

const UPLOAD_STALL_TIMEOUT_MS = 15_000;
/** Not "background": on iOS, such a session waits for a network for days before it fails. */
const sessionType = 'foreground';

export const folders: DeviceFolders = {
  get documents() {
    return pathFromUri(Paths.document.uri);
  },
  get caches() {
    return pathFromUri(Paths.cache.uri);
  },
  get externalFiles() {
    return `${this.documents}/external`;
  },
  get editedImages() {
    return `${this.caches}/ImageManipulator`;
  },
};

export const files: DeviceFiles = {
  exists: async (path) => Paths.info(resolveUrl(path)).exists,
  readBase64: (path) => new File(resolveUrl(path)).base64(),
  createFolder: async (path) =>
    new Directory(resolveUrl(path)).create({ intermediates: true, idempotent: true }),
  move: (from, to) =>
    new File(resolveUrl(from)).move(new File(resolveUrl(to)), { overwrite: true }),
  async remove(path) {
    const { exists, isDirectory } = Paths.info(resolveUrl(path));
    if (exists) {
      (isDirectory ? new Directory(resolveUrl(path)) : new File(resolveUrl(path))).delete();
    }
  },
  async download(from, path) {
    // Saves to a temporary name first, so that an interrupted download never looks complete.
    const part = new File(`${resolveUrl(path)}.part`);
    await files.remove(part.uri);
    try {
      await File.createDownloadTask(from, part, { sessionType }).downloadAsync();
      await files.move(part.uri, path);
    } finally {
      await files.remove(part.uri);
    }
  },
  async upload(path, to, headers) {
    const stalled = new AbortController();
    const startTimer = () => setTimeout(() => stalled.abort(), UPLOAD_STALL_TIMEOUT_MS);
    let timer = startTimer();
    const onProgress = () => {
      clearTimeout(timer);
      timer = startTimer();
    };
    try {
      const { status } = await new File(resolveUrl(path)).upload(to, {
        httpMethod: 'PUT',
        uploadType: UploadType.BINARY_CONTENT,
        sessionType,
        headers,
        onProgress,
        signal: stalled.signal,
      });
      return status;
    } finally {
      clearTimeout(timer);
    }
  },
};

function pathFromUri(uri: string): string {
  return decodeURIComponent(uri.replace('file://', '')).replace(/\/$/, '');
}
