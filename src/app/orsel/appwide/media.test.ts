import { accounts } from '@orsel/cloud/account/AccountController';
import { AppFilePaths } from '@orsel/cloud/bridges/AppFilePaths';
import { clearCache } from '@orsel/foundation/session/clearCache';
import { settings } from '@orsel/foundation/settings';
import { waitUntil } from '@orsel/testing/waitUntil';
import { files } from '@platform/files';
import { simulatedWorld } from '@simulator/testing';
import { removePicturesMonthly } from './appCache';
import { downloadOnce, downloadVideoThumbnail } from './media';

const simulated = simulatedWorld();
const folder = AppFilePaths.VIDEO_VIEWER_DOWNLOAD_PATH;
const video = `${settings.publicStorageUrl}/door-visitor.mp4`;

test('downloads a file once for several requests', async () => {
  const download = jest.spyOn(files, 'download');
  const fetchVideo = () => downloadOnce(video, folder);
  const [path, other] = await Promise.all([fetchVideo(), fetchVideo()]);
  expect(path).toMatch(/\.mp4$/);
  expect([other, await fetchVideo()]).toEqual([path, path]);
  expect(download).toHaveBeenCalledTimes(1);
});

test('keeps separate thumbnails for videos with the same name', async () => {
  const otherDoor = video.replace('door-visitor', 'other/door-visitor');
  // Only the first video exists.
  const paths = [await downloadVideoThumbnail(video), await downloadVideoThumbnail(otherDoor)];
  expect(paths).toEqual([expect.stringMatching(/\.jpg$/), undefined]);
});

test('deletes downloaded videos at sign-out', async () => {
  // Registers the callback that deletes the files.
  accounts();
  const path = await downloadOnce(video, folder);
  // Signs the user out.
  clearCache();
  await waitUntil(() => !simulated.world.phone.files.exists(path));
});

test('deletes downloaded videos every 30 days', async () => {
  const path = await downloadOnce(video, folder);
  const today = Date.now();
  const isKept = [];
  // The first call always deletes them, because the stored time of the last deletion is still 0.
  for (const day of [0, 29, 31, 32]) {
    jest.spyOn(Date, 'now').mockReturnValue(today + day * 86_400_000);
    await removePicturesMonthly();
    isKept.push(await files.exists(path));
    await downloadOnce(video, folder);
  }
  expect(isKept).toEqual([false, true, false, true]);
});
