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
import { lockFolder, shortenUrls } from './shared/lockFiles';
import { getLockPubKeyAndFileAseKey } from './shared/lockKeys';
import { md5Checksum, writeFile } from './shared/phoneFiles';
import { readTheme } from './themes';

export interface Size {
  readonly width: number;
  readonly height: number;
}

/** A picture as the lock or the app will fetch it. */
interface ThemeFile extends Size {
  readonly fileType: 'jpg' | 'gif';
  /** Under the lock's file key. */
  readonly bytes: Uint8Array;
}

const bytesOf = (base64: string) => Uint8Array.from(base64ToArrayBuffer(base64));

/** The lock draws a picture strip by strip, and can hold no larger one of them. */
const STRIP_LIMIT = 49152;
const STRIP_COUNTS = [2, 3, 4];

/** Nothing when a strip is too large. */
async function cutStrips(image: PickedImage, size: Size, count: number, key: string) {
  // In whole pixels; together the strips are as high as the picture.
  const edge = (height: number, index: number) => Math.floor((height * index) / count);
  const strips: ThemeFile[] = [];
  for (let index = 0; index < count; index += 1) {
    const top = edge(image.height, index);
    const displaySize = {
      width: size.width,
      height: edge(size.height, index + 1) - edge(size.height, index),
    };
    const gif = await cutOut(`file://${image.path}`, {
      offset: { x: 0, y: top },
      size: { width: image.width, height: edge(image.height, index + 1) - top },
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

async function cutOut(url: string, part: CropArea): Promise<Uint8Array> {
  const manager = new FileManager();
  const { uri } = await manager.cropImage(url, part);
  try {
    const { filePath, fileData } = await manager.convertJPGToGIF(uri);
    await files.remove(filePath);
    return bytesOf(fileData);
  } finally {
    await files.remove(uri);
  }
}

/** As few strips as the lock can take. */
async function stripsOf(image: PickedImage, size: Size, key: string): Promise<ThemeFile[]> {
  for (const count of STRIP_COUNTS) {
    const strips = await cutStrips(image, size, count, key);
    if (strips) {
      return strips;
    }
  }
  throw new ApiException(errorCodes.ERROR_THEME_SIZE_OVER_LIMIT);
}

/** Gives their short addresses, in the same order. */
async function upload(
  { deviceId, themeName }: Readonly<Record<'deviceId' | 'themeName', string>>,
  pictures: readonly ThemeFile[],
  session: string,
) {
  const folder = await lockFolder(AppFilePaths.ENCRYPT_THEME_PATH, deviceId);
  const id = CommonUtils.uuid();
  const filenames = pictures.map(({ fileType }, index) => `${id}_${index}.${fileType}`);
  const { data: tokens } = await GENERAL_LOCK_API.GENERAL_LOCK_GET_UPLOAD_THEME_OSS_TOKEN(
    { deviceId, themeName, filenames },
    session,
  );
  const urls = pictures.map(async ({ bytes }, index) => {
    const token = tokens.find(({ filename }) => filename === filenames[index]);
    if (!token) {
      throw new Error('The cloud takes only a part of the theme');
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

/** Makes a theme of the user's own picture. `size` is that of the lock's screen. */
export async function createTheme(
  card: LockIds,
  image: PickedImage,
  themeName: string,
  size: Size,
): Promise<ThemeRow> {
  // It takes long, and the theme is the user's who began it.
  const session = Config.getInstance().getSessionId();
  const { deviceId } = card;
  const { fileAesKeyHex: key, lockEncFileAesKey } = await getLockPubKeyAndFileAseKey(card);
  const { width, height } = image;
  const whole: ThemeFile = {
    width,
    height,
    fileType: 'jpg',
    bytes: encryptFile(key, bytesOf(image.data)),
  };
  const pictures = [whole, ...(await stripsOf(image, size, key))];
  const urls = await upload({ deviceId, themeName }, pictures, session);
  const [picture, ...strips] = pictures.map(({ bytes, ...about }, index) => ({
    url: urls[index],
    checksum: md5Checksum(bytes),
    fileSize: bytes.length,
    ...about,
  }));
  const themeDesc = JSON.stringify({
    ver: 3,
    ...picture,
    encFileAesKey: lockEncFileAesKey,
    strips,
  });
  // It goes out once: each try that is taken makes a further theme.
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
    throw new Error('The cloud has not taken the theme');
  }
  return theme;
}
