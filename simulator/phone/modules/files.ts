import { createHash } from 'node:crypto';
import { readFile } from 'node:fs/promises';
import { join, posix } from 'node:path';
import type { FileModuleContract } from '@platform/native/FileModule';
import { unzipSync } from 'fflate';
import { sendNetRequest } from '../../net/sendNetRequest';
import { facility, nativeModule } from '../PhoneModule';

/** File operations that the app gets from a package. */
export const fileFacility = facility('Files', (world) => {
  const { files } = world.phone;
  return {
    exists: (path) => files.exists(path),
    readBase64: (path) => Buffer.from(files.read(path)).toString('base64'),
    createFolder: (path) => files.createFolder(path),
    move: (from, to) => files.move(from, to),
    remove: (path) => files.remove(path),
    async download(url, path) {
      const request = { world, method: 'GET', url: new URL(url), headers: {} };
      const { status, body = '' } = await sendNetRequest({ ...request, body: Buffer.alloc(0) });
      if (status !== 200) {
        throw new Error(`${url} answered ${status}`);
      }
      files.write(path, Buffer.from(body));
    },
    async upload(path, url, headers) {
      const body = Buffer.from(files.read(path));
      const lowerCaseHeaders = Object.entries(headers).map(([name, value]) => [
        name.toLowerCase(),
        value,
      ]);
      const response = await sendNetRequest({
        world,
        method: 'PUT',
        url: new URL(url),
        headers: Object.fromEntries(lowerCaseHeaders),
        body,
      });
      return response.status;
    },
  };
});

/** For the methods whose paths are relative to the documents folder. The paths of videos are absolute. */
const toDocumentPath = (...path: string[]) => posix.join('/app/documents', ...path);

const videoFrame = join(__dirname, '../../media/door-visitor.svg');

/** The app's own native module for files. Its conversion to GIF is in gifs.ts. */
export const fileModule = nativeModule<FileModuleContract>(
  'FileModule',
  ({ phone: { files } }) => ({
    getFileMd5Hash(path) {
      const file = toDocumentPath(path);
      return files.isFile(file) ? createHash('md5').update(files.read(file)).digest('hex') : 'none';
    },
    getFileContent: (path) => [...files.read(toDocumentPath(path))],
    unzipFile(path, folder) {
      for (const [name, bytes] of Object.entries(unzipSync(files.read(toDocumentPath(path))))) {
        if (!name.endsWith('/')) {
          files.write(toDocumentPath(folder, name), bytes);
        }
      }
    },
    /** All videos in the simulator are MP4 files already, whatever their extension. */
    convertFLVToMP4(path) {
      const video = `${path}.mp4`;
      files.write(video, files.read(path));
      return video;
    },
    /** All videos show the same visitor. */
    async getImageFromVideo(path) {
      // Throws if there is no such file.
      files.read(path);
      const image = `${path}.svg`;
      files.write(image, await readFile(videoFrame));
      return image;
    },
  }),
);
