import { md5 } from '@noble/hashes/legacy.js';
import { bytesToHex } from '@noble/hashes/utils.js';
import { SystemManager } from '@orsel/cloud/bridges/SystemManager';
import { base64ToArrayBuffer } from '@orsel/foundation/utils/base64';
import { CommonUtils } from '@orsel/foundation/utils/CommonUtils';
import { getFileName } from '@orsel/foundation/utils/StringUtils';
import { files } from '@platform/files';

// Files are written under a temporary name and moved when they are complete. So a file that exists under its
// final name is always complete.

/** Uppercase hex, like the checksums from the cloud. */
export const md5Checksum = (bytes: Uint8Array) => bytesToHex(md5(bytes)).toUpperCase();

export const readFileBytes = async (path: string) =>
  Uint8Array.from(base64ToArrayBuffer(await files.readBase64(path)));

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

export async function fetchFile(
  url: string,
  path: string,
  checksum: string,
  checksumError = new Error('The file is damaged'),
): Promise<void> {
  const downloadPath = `${path}.fetched`;
  try {
    await files.download(url, downloadPath);
    if (!(await isIntact(downloadPath, checksum))) {
      throw checksumError;
    }
    await files.move(downloadPath, path);
  } finally {
    await files.remove(downloadPath);
  }
}

const pendingRuns = new Map<string, Promise<unknown>>();

/** Runs `make` once for concurrent calls with the same name, e.g. if several views need the same file. */
export function dedupeConcurrent<Made>(name: string, make: () => Promise<Made>): Promise<Made> {
  const started = pendingRuns.get(name) ?? make().finally(() => pendingRuns.delete(name));
  pendingRuns.set(name, started);
  return started as Promise<Made>;
}
