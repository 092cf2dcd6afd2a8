import { GENERAL_LOCK_API } from '@orsel/cloud/api/GENERAL_LOCK_API';
import { md5Hex } from '@orsel/foundation/utils/md5Hex';
import { files } from '@platform/files';

/**
 * Under which name the phone keeps a file of the cloud. The type comes from the cloud and must not
 * choose where the file goes: `usual` stands in for one that is none.
 */
export function cacheFileName(url: string, fileType: string, usual: 'jpg' | 'mp3'): string {
  const type = /^[A-Za-z0-9]{1,8}$/.test(fileType) ? fileType : usual;
  return `${md5Hex(url).toUpperCase()}.${type}`;
}

/**
 * The lock's own folder in one of the app's working folders. Web pages name devices too, so the id
 * must be one.
 */
export async function lockFolder(base: string, deviceId: string): Promise<string> {
  if (!/^[A-Za-z0-9_-]+$/.test(deviceId)) {
    throw new Error('This is no id of a device');
  }
  const folder = base + deviceId;
  await files.createFolder(folder);
  return folder;
}

/** Short addresses that lead to the long ones, in the same order: a lock has no room for these. */
export async function shortenUrls(urls: readonly string[]): Promise<string[]> {
  const longChainList = urls.map((url, id) => ({ id, url: encodeURI(url) }));
  const { data } = await GENERAL_LOCK_API.GENERAL_LOCK_GET_SHORT_URL({ longChainList });
  return urls.map((_, index) => {
    const short = data.find(({ id }) => id === index)?.scUrl;
    if (!short) {
      throw new Error('A file has no short address');
    }
    return short;
  });
}
