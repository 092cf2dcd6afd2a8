import { md5 } from '@noble/hashes/legacy.js';
import { formats } from '@orsel/foundation/constants/formats';
import { Log_W } from '@orsel/foundation/log/Log';
import { isAndroid } from '@orsel/foundation/screen/PlatformUtils';
import { base64ToArrayBuffer } from '@orsel/foundation/utils/base64';
import { hexUtils } from '@orsel/foundation/utils/hexUtils';
import { files, folders } from '@platform/files';
import { imageEditor } from '@platform/imageEditor';
import type { CropArea } from '@platform/imageEditor.types';
import { FileModule } from '@platform/native/FileModule';
import { AppFilePaths } from './AppFilePaths';
import { wrapNativeModule } from './wrapNativeModule';

const { wrapAsync } = wrapNativeModule('FileModule', FileModule);

/** Some paths are relative to the documents folder: see `FileModuleContract`. */
export class FileManager {
  readonly unzipFile = wrapAsync('unzipFile');
  readonly getFileContent = wrapAsync('getFileContent');
  readonly downloadFile = wrapAsync('downloadFile');

  // Conversions. Each creates a new file.

  readonly convertFLVToMP4 = wrapAsync('convertFLVToMP4');
  readonly getImageFromVideo = wrapAsync('getImageFromVideo');
  readonly convertJPGToGIF = wrapAsync('convertJPGToGIF');

  async cropImage(url: string, area: CropArea): Promise<{ uri: string }> {
    return { uri: await imageEditor.crop(url, area) };
  }

  /** Resolves to hex in upper or lower case. The path is relative to the documents folder. */
  readonly getFileMd5Hash = wrapAsync('getFileMd5Hash');

  /** Computes the MD5 hash as upper-case hex. */
  async getFileMd5String(path: string): Promise<string> {
    try {
      return this.b64_md5(await files.readBase64(path));
    } catch (error) {
      Log_W('getFileMd5String is error', error);
      throw error;
    }
  }

  /** Computes the MD5 hash of Base64 data as upper-case hex. */
  b64_md5(base64: string): string {
    return hexUtils.bytes2HexString(md5(Uint8Array.from(base64ToArrayBuffer(base64))));
  }

  /** Rejects with false instead of an error. */
  async downloadFileV2(url: string, path: string): Promise<true> {
    try {
      await files.download(url, path);
      return true;
    } catch (error) {
      Log_W('downloadFileV2 is error', error);
      return Promise.reject(false);
    }
  }

  /** Removes the working folders and the firmware packages. */
  async cleanCacheFile(): Promise<void> {
    await removeAll([...cachedFolders(), ...firmwareFolders()]);
  }

  /** Removes viewed pictures and videos. They are downloaded again when needed. */
  async removePictures(): Promise<void> {
    await removeAll(pictureFolders()).catch((error) =>
      Log_W('Old pictures could not be deleted', error),
    );
  }

  async removeFirmware(): Promise<void> {
    await removeAll(firmwareFolders()).catch((error) =>
      Log_W('Old firmware could not be deleted', error),
    );
  }
}

async function removeAll(paths: readonly string[]) {
  for (const path of paths) {
    await files.remove(path.replace(/\/$/, ''));
  }
}

const pictureFolders = () => [
  AppFilePaths.IMAGE_VIEWER_DOWNLOAD_PATH,
  AppFilePaths.VIDEO_VIEWER_DOWNLOAD_PATH,
  AppFilePaths.VIDEO_STREAM_SCREENSHOT_PATH,
];

const cachedFolders = () => [
  ...pictureFolders(),
  AppFilePaths.ENCRYPT_THEME_PATH,
  AppFilePaths.DECRYPT_THEME_PATH,
  AppFilePaths.ENCRYPT_VOICE_FILE_PATH,
  AppFilePaths.DECRYPT_VOICE_FILE_PATH,
  AppFilePaths.VOICE_FILE_TEMP_PATH,
  // Recordings made by web pages
  `${folders.documents}/audio`,
  AppFilePaths.GIFS_FILE_PATH,
  folders.editedImages,
  // Older versions stored themes, voice messages and edited pictures here.
  ...(isAndroid() ? [folders.externalFiles] : []),
];

const { UPGRADE_OTA_ZIP_PATH, UPGRADE_OTA_UNZIP_PATH, UPGRADE_OTA_MULTI_NORMAL_UNZIP_PATH } =
  formats.FILE_PATH.SANITIZER;

const firmwareFolders = () =>
  [UPGRADE_OTA_ZIP_PATH, UPGRADE_OTA_UNZIP_PATH, UPGRADE_OTA_MULTI_NORMAL_UNZIP_PATH].map(
    (path) => `${folders.documents}${path}`,
  );
