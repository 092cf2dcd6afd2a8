import { sha256 } from '@noble/hashes/sha2.js';
import { bytesToHex, utf8ToBytes } from '@noble/hashes/utils.js';
import { EventType } from '@orsel/foundation/constants/EventType';
import { AppEventBus } from '@orsel/foundation/events/AppEventBus';
import { Log_W } from '@orsel/foundation/log/Log';
import { Config } from '@orsel/foundation/session/Config';
import { currentSignInId } from '@orsel/foundation/session/signOutCallbacks';
import { CommonUtils } from '@orsel/foundation/utils/CommonUtils';
import { files, folders } from '@platform/files';
import { uploadObject } from '@platform/objectStorage';
import { OrselAPI } from '../../api/OrselAPI';
import { SystemManager } from '../../bridges/SystemManager';
import { updateUserInfo } from '../userRecord';
import { base64ToHex, decryptAvatar, encryptAvatar } from './avatarFile';

const system = new SystemManager();

/** Copy these from the lock's card. The cloud has two IDs for each lock, `devId` and `deviceId`. */
export interface LockIdentifiers {
  readonly devId: string;
  readonly lockSn: string;
  readonly deviceId: string;
}

export async function updateAvatar(fileName: string, picture: string): Promise<string> {
  const session = Config.getInstance().getSessionId();
  const signInId = currentSignInId();
  const avatarUrl = await upload(fileName, picture);
  await OrselAPI.UPDATE_ACCOUNT_USER_AVATAR({ avatarUrl }, session);
  await updateUserInfo(session, { userAvatar: avatarUrl });
  await saveDecrypted(avatarUrl, base64ToHex(picture), signInId);
  AppEventBus.emit(EventType.EVENT_TYPE_ON_UPDATE_ACCOUNT_INFO);
  return avatarUrl;
}

export async function updateLockUserAvatar(
  fileName: string,
  { devId, lockSn, deviceId }: LockIdentifiers,
  lockUserName: string,
  picture: string,
): Promise<string> {
  const signInId = currentSignInId();
  const avatarUrl = await upload(fileName, picture);
  await OrselAPI.UPDATE_LOCK_USER_AVATAR({ devId, lockSn, deviceId, lockUserName, avatarUrl });
  await saveDecrypted(avatarUrl, base64ToHex(picture), signInId);
  return avatarUrl;
}

async function upload(fileName: string, picture: string): Promise<string> {
  const { filePath } = await system.saveFile(encryptAvatar(picture), fileName, 'encFile');
  try {
    const { data: token } = await OrselAPI.GET_OSS_TOKEN({ fileName });
    await uploadObject(token, filePath);
    return token.url;
  } finally {
    await files.remove(filePath);
  }
}

/** Resolves to the decrypted copy on the phone, or to null if the download fails. */
export async function downloadAvatar(url: string): Promise<{ filePath: string } | null> {
  const signInId = currentSignInId();
  const cached = await system.checkFileExists('decFile', cacheFileName(url));
  if (cached.exists) {
    return cached;
  }
  const downloadPath = `${folders.caches}/${CommonUtils.uuid()}`;
  try {
    await files.download(url, downloadPath);
  } catch (error) {
    Log_W('An avatar could not be downloaded', error);
    return null;
  }
  try {
    return await saveDecrypted(url, decryptAvatar(await files.readBase64(downloadPath)), signInId);
  } finally {
    await files.remove(downloadPath);
  }
}

/** Saves nothing if the user has signed out in the meantime. */
const saveDecrypted = async (url: string, hexPicture: string, signInId: number) =>
  signInId === currentSignInId()
    ? system.saveFile(hexPicture, cacheFileName(url), 'decFile')
    : null;

/** Hashes the whole URL, because pictures in different folders often have the same file name. */
const cacheFileName = (url: string) => `${bytesToHex(sha256(utf8ToBytes(url)))}.jpg`;
