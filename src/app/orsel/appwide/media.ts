import { AppFilePaths } from '@orsel/cloud/bridges/AppFilePaths';
import { Log_W } from '@orsel/foundation/log/Log';
import { md5Hex } from '@orsel/foundation/utils/md5Hex';
import { files } from '@platform/files';

// Downloads images and videos from the locks' cameras. They are deleted at sign-out and every 30 days.

/** Running downloads, by file path. */
const downloads = new Map<string, Promise<void>>();

/** Resolves with the path of the local copy. */
export async function downloadOnce(
  url: string,
  folder: string,
  extension = extensionOf(url),
): Promise<string> {
  // A hash of the whole URL, because videos of different doors may have the same file name.
  const path = `${folder}/${md5Hex(url)}${extension}`;
  await (downloads.get(path) ?? startDownload(path, folder, url));
  return path;
}

/** The phone's photo library needs the extension. */
const extensionOf = (url: string): string => /\.\w+(?=\?|$)/.exec(url)?.[0] ?? '';

function startDownload(path: string, folder: string, url: string): Promise<void> {
  const download = downloadTo(path, folder, url).finally(() => downloads.delete(path));
  downloads.set(path, download);
  return download;
}

async function downloadTo(path: string, folder: string, url: string): Promise<void> {
  if (!(await files.exists(path))) {
    await files.createFolder(folder);
    await files.download(url, path);
  }
}

/** Downloads the first frame of a video. The object storage creates the picture. */
export async function downloadVideoThumbnail(videoUrl: string): Promise<string | undefined> {
  const url = `${videoUrl}?x-oss-process=video/snapshot,t_0,f_jpg`;
  try {
    return await downloadOnce(url, AppFilePaths.VIDEO_VIEWER_DOWNLOAD_PATH, '.jpg');
  } catch (error) {
    Log_W('A recording has no thumbnail', error);
    return undefined;
  }
}
