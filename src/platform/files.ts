import { Directory, File, Paths, UploadType } from 'expo-file-system';
import type { DeviceFiles, DeviceFolders } from './files.types';

export const folders: DeviceFolders = {
  get documents() {
    return plainPath(Paths.document.uri);
  },
  get caches() {
    return plainPath(Paths.cache.uri);
  },
  get library() {
    return plainPath(Paths.cache.parentDirectory.uri);
  },
  // In the app's private storage: other apps may read the shared one.
  get externalFiles() {
    return `${this.documents}/external`;
  },
  get editedImages() {
    return `${this.caches}/ImageManipulator`;
  },
};

export const files: DeviceFiles = {
  exists: async (path) => Paths.info(address(path)).exists,
  readBase64: (path) => new File(address(path)).base64(),
  createFolder: async (path) =>
    new Directory(address(path)).create({ intermediates: true, idempotent: true }),
  move: (from, to) => new File(address(from)).move(new File(address(to)), { overwrite: true }),
  async remove(path) {
    const { exists, isDirectory } = Paths.info(address(path));
    if (exists) {
      (isDirectory ? new Directory(address(path)) : new File(address(path))).delete();
    }
  },
  async download(from, path) {
    // Under another name until it is whole: an interrupted download never passes for the file.
    const part = new File(`${address(path)}.part`);
    await files.remove(part.uri);
    try {
      await File.createDownloadTask(from, part).downloadAsync();
      await files.move(part.uri, path);
    } finally {
      await files.remove(part.uri);
    }
  },
  async upload(path, to, headers) {
    const options = { httpMethod: 'PUT', uploadType: UploadType.BINARY_CONTENT, headers } as const;
    return (await new File(address(path)).upload(to, options)).status;
  },
};

function address(path: string): string {
  return path.startsWith('file://')
    ? path
    : `file://${path.split('/').map(encodeURIComponent).join('/')}`;
}

function plainPath(uri: string): string {
  return decodeURIComponent(uri.replace('file://', '')).replace(/\/$/, '');
}
