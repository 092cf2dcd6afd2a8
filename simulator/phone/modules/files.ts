import { createHash } from 'node:crypto';
import { readFile } from 'node:fs/promises';
import { join, posix } from 'node:path';
import type { FileModuleContract } from '@platform/native/FileModule';
import { unzipSync } from 'fflate';
import { sendNetRequest } from '../../net/sendNetRequest';
import { facility, nativeModule } from '../PhoneModule';

export const fileFacility = facility('Files', (world) => {
  const { files: fileFacility } = world.phone;
  return {
    exists: (path) => fileFacility.exists(path),
    readBase64: (path) => Buffer.from(fileFacility.read(path)).toString('base64'),
    createFolder: (path) => fileFacility.createFolder(path),
    move: (from, to) => fileFacility.move(from, to),
    remove: (path) => fileFacility.remove(path),
    async download(url, path) {
      const request = { world, method: 'GET', url: new URL(url), headers: {} };
      const { status, body = '' } = await sendNetRequest({ ...request, body: Buffer.alloc(0) });
      if (status !== 200) {
        throw new Error(`${url} answered ${status}`);
      }
      fileFacility.write(path, Buffer.from(body));
    },
    async upload(path, url, headers) {
      const body = Buffer.from(fileFacility.read(path));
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

const toDocumentPath = (...path: string[]) => posix.join('/app/documents', ...path);

const videoFrame = join(__dirname, '../../media/door-visitor.svg');

export const fileModule = nativeModule<FileModuleContract>(
  'FileModule',
  ({ phone: { files: fileFacility } }) => ({
    getFileMd5Hash(path) {
      const file = toDocumentPath(path);
      return fileFacility.isFile(file)
        ? createHash('md5').update(fileFacility.read(file)).digest('hex')
        : 'none';
    },
    getFileContent: (path) => [...fileFacility.read(toDocumentPath(path))],
    unzipFile(path, folder) {
      for (const [name, bytes] of Object.entries(
        unzipSync(fileFacility.read(toDocumentPath(path))),
      )) {
        if (!name.endsWith('/')) {
          fileFacility.write(toDocumentPath(folder, name), bytes);
        }
      }
    },
    /** All videos in the simulator are MP4 files already, whatever their extension. */
    convertFLVToMP4(path) {
      const video = `${path}.mp4`;
      fileFacility.write(video, fileFacility.read(path));
      return video;
    },
    /** All videos show the same visitor. */
    async getImageFromVideo(path) {
      // Throws if there is no such file.
      fileFacility.read(path);
      const image = `${path}.svg`;
      fileFacility.write(image, await readFile(videoFrame));
      return image;
    },
  }),
);
