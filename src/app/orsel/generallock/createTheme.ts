import { GENERAL_LOCK_API } from '@orsel/cloud/api/GENERAL_LOCK_API';
import type { ThemeRow } from '@orsel/cloud/api/responses/generalLock';
import { AppFilePaths } from '@orsel/cloud/bridges/AppFilePaths';
import { FileManager } from '@orsel/cloud/bridges/FileManager';
import { errorCodes } from '@orsel/foundation/constants/errorCodes';
import { ApiException } from '@orsel/foundation/errors/ApiException';
import { verifyOnFailure } from '@orsel/foundation/results/verifyOnFailure';
import { Config } from '@orsel/foundation/session/Config';
import { base64ToArrayBuffer } from '@orsel/foundation/utils/base64';
import { CommonUtils } from '@orsel/foundation/utils/CommonUtils';
import type { LockIds } from '@orsel/lockfamilies/lockIds';
import { files } from '@platform/files';
import type { CropArea } from '@platform/imageEditor.types';
import type { PickedImage } from '@platform/imagePicker.types';
import { uploadObject } from '@platform/objectStorage';
import { encryptFile } from './shared/fileCipher';
import { createLockFolder, shortenUrls } from './shared/lockFiles';
import { getLockPubKeyAndFileAseKey } from './shared/lockKeys';
import { md5Checksum, writeFile } from './shared/phoneFiles';
import { readTheme } from './themes';

export interface Size {
  readonly width: number;
  readonly height: number;
}

/** A picture that is ready for upload. */
interface ThemeFile extends Size {
  readonly fileType: 'jpg' | 'gif';
  /** Encrypted with the lock's file key. */
  readonly bytes: Uint8Array;
}

const toBytes = (base64: string) => Uint8Array.from(base64ToArrayBuffer(base64));

/** The lock draws a picture strip by strip. Each strip must have fewer bytes than this. */
const STRIP_LIMIT = 49152;
const STRIP_COUNTS = [2, 3, 4];

/** Returns undefined if a strip is too large. */
async function cutStrips(image: PickedImage, size: Size, count: number, key: string) {
  // Rounds the edges instead of the heights, so that the strips cover the whole picture.
  const edgeOf = (height: number, index: number) => Math.floor((height * index) / count);
  const strips: ThemeFile[] = [];
  for (let index = 0; index < count; index += 1) {
    const top = edgeOf(image.height, index);
    const displaySize = {
      width: size.width,
      height: edgeOf(size.height, index + 1) - edgeOf(size.height, index),
    };
    const gif = await cropToGif(`file://${image.path}`, {
      offset: { x: 0, y: top },
      size: { width: image.width, height: edgeOf(image.height, index + 1) - top },
      displaySize,
    });
    const bytes = encryptFile(key, gif);
    if (bytes.length >= STRIP_LIMIT) {
      return undefined;
    }
    strips.push({ ...displaySize, fileType: 'gif', bytes });
  }
  return strips;
}

async function cropToGif(url: string, part: CropArea): Promise<Uint8Array> {
  const manager = new FileManager();
  const { uri } = await manager.cropImage(url, part);
  try {
    const { filePath, fileData } = await manager.convertJPGToGIF(uri);
    await files.remove(filePath);
    return toBytes(fileData);
  } finally {
    await files.remove(uri);
  }
}

/** Cuts the picture into as few strips as possible: 2, 3 or 4. */
async function createStrips(image: PickedImage, size: Size, key: string): Promise<ThemeFile[]> {
  for (const count of STRIP_COUNTS) {
    const strips = await cutStrips(image, size, count, key);
    if (strips) {
      return strips;
    }
  }
  throw new ApiException(errorCodes.ERROR_THEME_SIZE_OVER_LIMIT);
}

/** Resolves to short URLs of the pictures, in the same order. Locks can't store long URLs. */
async function upload(
  { deviceId, themeName }: Readonly<Record<'deviceId' | 'themeName', string>>,
  pictures: readonly ThemeFile[],
  session: string,
) {
  const folder = await createLockFolder(AppFilePaths.ENCRYPT_THEME_PATH, deviceId);
  const id = CommonUtils.uuid();
  const filenames = pictures.map(({ fileType }, index) => `${id}_${index}.${fileType}`);
  const { data: tokens } = await GENERAL_LOCK_API.GENERAL_LOCK_GET_UPLOAD_THEME_OSS_TOKEN(
    { deviceId, themeName, filenames },
    session,
  );
  const urls = pictures.map(async ({ bytes }, index) => {
    const token = tokens.find(({ filename }) => filename === filenames[index]);
    if (!token) {
      throw new Error('The cloud accepted only a part of the theme');
    }
    const path = `${folder}/${token.filename}`;
    try {
      await writeFile(path, bytes);
      await uploadObject(token, path);
    } finally {
      await files.remove(path);
    }
    return token.url;
  });
  return shortenUrls(await Promise.all(urls));
}

/** Creates a theme from a user's picture. `size`: size of the lock's screen. */
export async function createTheme(
  card: LockIds,
  image: PickedImage,
  themeName: string,
  size: Size,
): Promise<ThemeRow> {
  // The theme belongs to this user, even if another one signs in before the upload has finished.
  const session = Config.getInstance().getSessionId();
  const { deviceId } = card;
  const { fileAesKeyHex: key, lockEncFileAesKey } = await getLockPubKeyAndFileAseKey(card);
  const { width, height } = image;
  const fullPicture: ThemeFile = {
    width,
    height,
    fileType: 'jpg',
    bytes: encryptFile(key, toBytes(image.data)),
  };
  const pictures = [fullPicture, ...(await createStrips(image, size, key))];
  const urls = await upload({ deviceId, themeName }, pictures, session);
  const [picture, ...strips] = pictures.map(({ bytes, ...info }, index) => ({
    url: urls[index],
    checksum: md5Checksum(bytes),
    fileSize: bytes.length,
    ...info,
  }));
  const themeDesc = JSON.stringify({
    ver: 3,
    ...picture,
    encFileAesKey: lockEncFileAesKey,
    strips,
  });
  // Sent only once, because each accepted request creates another theme. If the response is lost, the library
  // shows whether the theme was created.
  const creation = GENERAL_LOCK_API.GENERAL_LOCK_CREATE_THEME(
    { deviceId, themeName, themeDesc },
    session,
  ).then(({ data }) => data ?? undefined);
  const theme = await verifyOnFailure(creation, async () => {
    const request = { deviceId };
    const library = await GENERAL_LOCK_API.GENERAL_LOCK_GET_CUSTOM_THEME_INFO(request, session);
    return library.data.themelist?.find((row) => readTheme(row).themeDesc.url === picture?.url);
  });
  if (!theme) {
    throw new Error("The cloud didn't accept the theme");
  }
  return theme;
}
