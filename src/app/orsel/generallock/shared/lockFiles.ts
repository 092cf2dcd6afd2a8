import { GENERAL_LOCK_API } from '@orsel/cloud/api/GENERAL_LOCK_API';
import { md5Hex } from '@orsel/foundation/utils/md5Hex';
import { files } from '@platform/files';

/**
 * Returns the file name under which the phone caches a file from the cloud. `fileType` comes from the cloud
 * and could contain a path, so an invalid one is replaced by `defaultType`.
 */
export function cacheFileName(url: string, fileType: string, defaultType: 'jpg' | 'mp3'): string {
  const type = /^[A-Za-z0-9]{1,8}$/.test(fileType) ? fileType : defaultType;
  return `${md5Hex(url).toUpperCase()}.${type}`;
}

/**
 * Creates the lock's folder in `base` and returns its path. The device ID may come from a web page, so it is
 * validated.
 */
export async function createLockFolder(base: string, deviceId: string): Promise<string> {
  if (!/^[A-Za-z0-9_-]+$/.test(deviceId)) {
    throw new Error('Invalid device ID');
  }
  const folder = base + deviceId;
  await files.createFolder(folder);
  return folder;
}

/** Locks can't store long URLs. */
export async function shortenUrls(urls: readonly string[]): Promise<string[]> {
  const longChainList = urls.map((url, id) => ({ id, url: encodeURI(url) }));
  const { data } = await GENERAL_LOCK_API.GENERAL_LOCK_GET_SHORT_URL({ longChainList });
  return urls.map((_, index) => {
    const short = data.find(({ id }) => id === index)?.scUrl;
    if (!short) {
      throw new Error('The cloud returned no short URL for a file');
    }
    return short;
  });
}
