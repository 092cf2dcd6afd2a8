import { AppFilePaths } from '@orsel/cloud/bridges/AppFilePaths';
import { Log_W } from '@orsel/foundation/log/Log';
import { md5Hex } from '@orsel/foundation/utils/md5Hex';
import { files } from '@platform/files';

// The pictures and videos of the locks' cameras that the phone keeps, until the account is left.

/** By the path of the file that is on its way. */
const downloads = new Map<string, Promise<void>>();

/** Gives the path of the phone's copy, which is fetched when it is missing. */
export async function downloadOnce(
  url: string,
  folder: string,
  extension = extensionOf(url),
): Promise<string> {
  // By the whole address: the videos of two doors may have the same name.
  const path = `${folder}/${md5Hex(url)}${extension}`;
  // Two rows of a list may show the same file, and neither may find the other's half of it.
  await (downloads.get(path) ?? startDownload(path, folder, url));
  return path;
}

/** With its dot; the phone's photo library goes by it. */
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

/** The first picture of a video, which the object storage takes from it; nothing when it has none. */
export async function downloadVideoThumbnail(videoUrl: string): Promise<string | undefined> {
  const url = `${videoUrl}?x-oss-process=video/snapshot,t_0,f_jpg`;
  try {
    return await downloadOnce(url, AppFilePaths.VIDEO_VIEWER_DOWNLOAD_PATH, '.jpg');
  } catch (error) {
    Log_W('A recording has no picture', error);
    return undefined;
  }
}
