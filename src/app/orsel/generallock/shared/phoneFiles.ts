import { md5 } from '@noble/hashes/legacy.js';
import { bytesToHex } from '@noble/hashes/utils.js';
import { SystemManager } from '@orsel/cloud/bridges/SystemManager';
import { base64ToArrayBuffer } from '@orsel/foundation/utils/base64';
import { CommonUtils } from '@orsel/foundation/utils/CommonUtils';
import { getFileName } from '@orsel/foundation/utils/StringUtils';
import { files } from '@platform/files';

// A file gets its place on the phone only when it is whole and the right one: what lies there is used
// without another look.

/** In upper-case hex, as the cloud writes the checksums of files. */
export const md5Checksum = (bytes: Uint8Array) => bytesToHex(md5(bytes)).toUpperCase();

export const readFileBytes = async (path: string) =>
  Uint8Array.from(base64ToArrayBuffer(await files.readBase64(path)));

/** Whether the file is there, and is the one with this checksum. */
export const isIntact = async (path: string, checksum: string) =>
  (await files.exists(path)) &&
  CommonUtils.equals(md5Checksum(await readFileBytes(path)), checksum);

export async function writeFile(path: string, bytes: Uint8Array): Promise<void> {
  const name = getFileName(path);
  const folder = path.slice(0, -name.length);
  try {
    await new SystemManager().saveFileV2(bytesToHex(bytes), `${name}.part`, folder);
    await files.move(`${path}.part`, path);
  } finally {
    await files.remove(`${path}.part`);
  }
}

/** Fetches a file of the cloud. `refusal` is what it fails with when another one comes. */
export async function fetchFile(
  url: string,
  path: string,
  checksum: string,
  refusal = new Error('The file is damaged'),
): Promise<void> {
  const fetched = `${path}.fetched`;
  try {
    await files.download(url, fetched);
    if (!(await isIntact(fetched, checksum))) {
      throw refusal;
    }
    await files.move(fetched, path);
  } finally {
    await files.remove(fetched);
  }
}

const making = new Map<string, Promise<unknown>>();

/** Several views may want the same file, or the same key, at once: it is made once, and all wait for it. */
export function makeOnce<Made>(name: string, make: () => Promise<Made>): Promise<Made> {
  const started = making.get(name) ?? make().finally(() => making.delete(name));
  making.set(name, started);
  return started as Promise<Made>;
}
