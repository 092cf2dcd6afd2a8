import { Log_W } from '@orsel/foundation/log/Log';
import { getFileName } from '@orsel/foundation/utils/StringUtils';
import { files } from '@platform/files';

/** By the path of the file that is on its way. */
const downloads = new Map<string, Promise<void>>();

/** Gives the path of the phone's copy, which is fetched when it is missing. */
export async function downloadedFile(
  address: string,
  folder: string,
  name: string,
): Promise<string> {
  if (!name || name === '.' || name === '..' || name.includes('/')) {
    throw new Error('The download has no name of a file');
  }
  const path = `${folder.replace(/\/$/, '')}/${name}`;
  // Two rows of a list may show the same file, and neither may find the other's half of it.
  await (downloads.get(path) ?? start(path, folder, address));
  return path;
}

function start(path: string, folder: string, address: string): Promise<void> {
  const download = fetchTo(path, folder, address).finally(() => downloads.delete(path));
  downloads.set(path, download);
  return download;
}

async function fetchTo(path: string, folder: string, address: string): Promise<void> {
  if (!(await files.exists(path))) {
    await files.createFolder(folder);
    await files.download(address, path);
  }
}

/** The first picture of a video, which the object storage takes from it. */
export function snapshotOf(videoUrl: string, folder: string): Promise<string> {
  const [name] = getFileName(videoUrl).split('.');
  const address = `${videoUrl}?x-oss-process=video/snapshot,t_0,f_jpg`;
  return downloadedFile(address, folder, name ? `${name}.jpg` : '');
}

/** Whether the video can be seen, as far as its first picture tells. */
export async function recordVideoExist(
  videoUrl: string | null | undefined,
  folder: string,
): Promise<boolean> {
  if (!videoUrl) {
    return false;
  }
  try {
    await snapshotOf(videoUrl, folder);
    return true;
  } catch (failure) {
    Log_W('A recording has no picture', failure);
    return false;
  }
}
