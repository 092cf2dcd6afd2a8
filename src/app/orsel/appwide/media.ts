import { AppFilePaths } from '@orsel/cloud/bridges/AppFilePaths';
import { Log_W } from '@orsel/foundation/log/Log';
import { md5Hex } from '@orsel/foundation/utils/md5Hex';
import { files } from '@platform/files';

// The pictures and videos of the locks' cameras that the phone keeps, until the account is left.

/** By the path of the file that is on its way. */
const downloads = new Map<string, Promise<void>>();

/** Gives the path of the phone's copy, which is fetched when it is missing. */
export async function downloadOnce(
  address: string,
  folder: string,
  extension = extensionOf(address),
): Promise<string> {
  // By the whole address: the videos of two doors may have the same name.
  const path = `${folder}/${md5Hex(address)}${extension}`;
  // Two rows of a list may show the same file, and neither may find the other's half of it.
  await (downloads.get(path) ?? startDownload(path, folder, address));
  return path;
}

/** With its dot; the phone's photo library goes by it. */
const extensionOf = (address: string): string => /\.\w+(?=\?|$)/.exec(address)?.[0] ?? '';

function startDownload(path: string, folder: string, address: string): Promise<void> {
  const download = downloadTo(path, folder, address).finally(() => downloads.delete(path));
  downloads.set(path, download);
  return download;
}

async function downloadTo(path: string, folder: string, address: string): Promise<void> {
  if (!(await files.exists(path))) {
    await files.createFolder(folder);
    await files.download(address, path);
  }
}

/** The first picture of a video, which the object storage takes from it; nothing when it has none. */
export async function downloadVideoThumbnail(videoUrl: string): Promise<string | undefined> {
  const address = `${videoUrl}?x-oss-process=video/snapshot,t_0,f_jpg`;
  try {
    return await downloadOnce(address, AppFilePaths.VIDEO_VIEWER_DOWNLOAD_PATH, '.jpg');
  } catch (error) {
    Log_W('A recording has no picture', error);
    return undefined;
  }
}
