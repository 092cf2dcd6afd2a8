import { settings } from '@orsel/foundation/settings';
import { files, folders } from '@platform/files';
import { simulatedWorld } from '@simulator/testing';
import { downloadedFile, recordVideoExist } from './media';

simulatedWorld();
const folder = `${folders.documents}/videos/`;
const video = `${settings.publicStorageUrl}/door-visitor.mp4`;

test('a file that several rows show is fetched once', async () => {
  const download = jest.spyOn(files, 'download');
  const fetched = () => downloadedFile(video, folder, 'a.mp4');
  const path = `${folder}a.mp4`;
  expect(await Promise.all([fetched(), fetched()])).toEqual([path, path]);
  expect(await fetched()).toBe(path);
  expect(download).toHaveBeenCalledTimes(1);
});

test.each(['', '.', '..', '../a.mp4', 'a/b.mp4'])('no file is called "%s"', async (name) => {
  await expect(downloadedFile(video, folder, name)).rejects.toThrow('no name');
});

test('a recording is there when its first picture is', async () => {
  const missing = `${settings.publicStorageUrl}/none.mp4`;
  const there = [video, missing, ''].map((address) => recordVideoExist(address, folder));
  expect(await Promise.all(there)).toEqual([true, false, false]);
  expect(await files.exists(`${folder}door-visitor.jpg`)).toBe(true);
});
