import type { Firmware } from '@orsel/cloud/api/responses/sanitizer';
import { FileManager } from '@orsel/cloud/bridges/FileManager';
import { formats } from '@orsel/foundation/constants/formats';
import { BaseException } from '@orsel/foundation/errors/BaseException';
import { CommonUtils } from '@orsel/foundation/utils/CommonUtils';
import { getFileName } from '@orsel/foundation/utils/StringUtils';
import { files, folders } from '@platform/files';
import { checkEntries } from './zipEntries';

// Firmware files on the phone. The native module expects paths relative to the app's documents folder.

const { UPGRADE_OTA_ZIP_PATH } = formats.FILE_PATH.SANITIZER;
const toAbsolutePath = (path: string) => `${folders.documents}${path}`;

/** Returns `name`, or throws if it could lead to another folder. */
export function checkFileName(name: string): string {
  if (!/^[^/\\\0]+$/.test(name) || /^\.+$/.test(name)) {
    throw new Error('A firmware file has an invalid name');
  }
  return name;
}

/** `firmware` is the URL of the archive. */
const archivePath = ({ firmware }: Firmware) =>
  `${UPGRADE_OTA_ZIP_PATH}${checkFileName(getFileName(firmware))}`;

const isIntact = async (path: string, hash: string) =>
  CommonUtils.equals(await new FileManager().getFileMd5Hash(path), hash);

export const isArchiveDownloaded = (firmware: Firmware) =>
  isIntact(archivePath(firmware), firmware.hash);

/**
 * Returns the path of the archive. Downloads to a temporary folder first, so that the path never contains an
 * incomplete file.
 */
export async function downloadArchive(firmware: Firmware): Promise<string> {
  const path = archivePath(firmware);
  if (await isIntact(path, firmware.hash)) {
    return path;
  }
  const temporaryPath = `${UPGRADE_OTA_ZIP_PATH}temps/${getFileName(path)}`;
  try {
    await files.createFolder(toAbsolutePath(`${UPGRADE_OTA_ZIP_PATH}temps`));
    await files.download(firmware.firmware, toAbsolutePath(temporaryPath)).catch(() => {
      throw downloadError('文件下载失败！');
    });
    if (!(await isIntact(temporaryPath, firmware.hash))) {
      throw downloadError('文件 hash 验证不通过！');
    }
    await files.move(toAbsolutePath(temporaryPath), toAbsolutePath(path));
  } finally {
    await files.remove(toAbsolutePath(temporaryPath));
  }
  return path;
}

const downloadError = (reason: string) =>
  new BaseException(BaseException.ERROR_DOWNLOAD_FILE_HASH_FAILED, reason);

/** Replaces the contents of `folder`. */
export async function unpack(archive: string, folder: string): Promise<void> {
  // Throws if the archive would write files outside `folder`.
  checkEntries(await files.readBase64(toAbsolutePath(archive)));
  await files.remove(toAbsolutePath(folder));
  await files.createFolder(toAbsolutePath(folder));
  await new FileManager().unzipFile(archive, folder);
}

export const readFile = async (path: string) =>
  Uint8Array.from(await new FileManager().getFileContent(path));
