import { concatBytes } from '@noble/hashes/utils.js';
import { GENERAL_LOCK_API } from '@orsel/cloud/api/GENERAL_LOCK_API';
import type { VoiceMessage } from '@orsel/cloud/api/responses/generalLock';
import { AppFilePaths } from '@orsel/cloud/bridges/AppFilePaths';
import { errorCodes } from '@orsel/foundation/constants/errorCodes';
import { themes } from '@orsel/foundation/constants/themes';
import { ApiException } from '@orsel/foundation/errors/ApiException';
import { Config } from '@orsel/foundation/session/Config';
import { settings } from '@orsel/foundation/settings';
import { base64ToArrayBuffer } from '@orsel/foundation/utils/base64';
import { CommonUtils } from '@orsel/foundation/utils/CommonUtils';
import { hmac } from '@orsel/foundation/utils/hmac';
import { parseJsonObject, stringOrUndefined } from '@orsel/foundation/utils/parseJsonObject';
import { tryParse } from '@orsel/foundation/utils/tryParse';
import type { LockIds } from '@orsel/lockfamilies/lockIds';
import { files, folders } from '@platform/files';
import { decryptFile } from './shared/fileCipher';
import { cacheFileName, lockFolder, shortenUrls } from './shared/lockFiles';
import { getLockPubKeyAndFileAseKey } from './shared/lockKeys';
import {
  fetchFile,
  isIntact,
  makeOnce,
  md5Checksum,
  readFileBytes,
  writeFile,
} from './shared/phoneFiles';

const NONE = themes.VoiceMessageStatus.INIT;
const FILE_TYPE = 'mp3';
/** What the file grows by when it is enciphered, at most. */
const OVERHEAD = 64;

/** A voice message as it lies in the cloud, under the lock's file key. */
export interface VoiceFile {
  readonly url: string;
  readonly fileType: string;
  /** Digests of the file as it lies there, and of the recording. */
  readonly encChecksum: string;
  readonly plainChecksum: string;
}

export interface UserVoiceMessage extends Readonly<Omit<VoiceMessage, 'extData'>> {
  /** `duration` is in seconds. */
  readonly extData: VoiceFile & { readonly duration: number };
}

/** What the lock says to the user (by number) who comes home; null when there is nothing. */
export async function getUserVoiceMessage(
  { deviceId }: LockIds,
  userId: number | string,
): Promise<UserVoiceMessage | null> {
  const { data } = await GENERAL_LOCK_API.GET_USER_VOICE_MSG_INFO({ deviceId, userId });
  if (!data?.extData || data.status === NONE) {
    return null;
  }
  const { url, fileType, encChecksum, plainChecksum, duration } = parseJsonObject(data.extData);
  return {
    ...data,
    extData: {
      url: stringOrUndefined(url) ?? '',
      fileType: stringOrUndefined(fileType) ?? '',
      encChecksum: stringOrUndefined(encChecksum) ?? '',
      plainChecksum: stringOrUndefined(plainChecksum) ?? '',
      duration: Number(duration) || 0,
    },
  };
}

/** Both the page and the user read these. */
const damaged = (text: string) => new ApiException(errorCodes.ERROR_HTTP_SEND_NOTIFY, text);

/** Empty when the file lies under another key, as after the lock was set up anew. */
const recordingIn = (enciphered: Uint8Array, key: string): Uint8Array =>
  tryParse('A voice message', () => decryptFile(key, enciphered)) ?? new Uint8Array();

/** Gives the path of the recording. `deviceId`: whose folders hold the copies. */
export async function getVoiceMsgFile(
  card: LockIds,
  { url, fileType, encChecksum, plainChecksum }: VoiceFile,
  deviceId = card.deviceId,
): Promise<string> {
  const name = cacheFileName(url, fileType, FILE_TYPE);
  const path = `${await lockFolder(AppFilePaths.DECRYPT_VOICE_FILE_PATH, deviceId)}/${name}`;
  await makeOnce(path, async () => {
    if (await isIntact(path, plainChecksum)) {
      return;
    }
    const folder = await lockFolder(AppFilePaths.ENCRYPT_VOICE_FILE_PATH, deviceId);
    const enciphered = `${folder}/${name}`;
    if (!(await isIntact(enciphered, encChecksum))) {
      await fetchFile(url, enciphered, encChecksum, damaged('密文 MD5 校验不通过'));
    }
    const { fileAesKeyHex } = await getLockPubKeyAndFileAseKey(card);
    const recording = recordingIn(await readFileBytes(enciphered), fileAesKeyHex);
    if (!CommonUtils.equals(md5Checksum(recording), plainChecksum)) {
      throw damaged('明文 MD5 校验不通过');
    }
    await writeFile(path, recording);
  });
  return path;
}

export async function playEncVoiceMsgFile(card: LockIds, userId: number | string) {
  const message = await getUserVoiceMessage(card, userId);
  if (!message) {
    throw new Error('The user has no voice message');
  }
  const { extData } = message;
  return { duration: extData.duration, path: await getVoiceMsgFile(card, extData) };
}

export interface Recording {
  /** In the folder of the app's recordings. */
  readonly path: string;
  /** How it was recorded, where that is not as usual. */
  readonly formData?: Readonly<Record<string, string>>;
}

/** The voice message as the lock and the web page want it described. */
export interface UploadedVoiceFile extends VoiceFile {
  readonly fileSize: number;
  readonly encFileAesKey: string;
}

/** The cloud makes an MP3 of the recording, and enciphers it with the key that travels before it. */
export async function uploadVoiceMsgFile(
  card: LockIds,
  { path, formData = {} }: Recording,
): Promise<UploadedVoiceFile> {
  // The path comes from a web page, which must not get at the app's other files.
  if (!path.startsWith(`${folders.documents}/audio/`) || path.includes('..')) {
    throw new Error('This is no recording of the app');
  }
  const sessionId = Config.getInstance().getSessionId();
  const { fileAesKeyBase64, lockEncFileAesKey } = await getLockPubKeyAndFileAseKey(card);
  const key = Uint8Array.from(base64ToArrayBuffer(fileAesKeyBase64));
  const bytes = concatBytes(key, await readFileBytes(path));
  const md5 = md5Checksum(bytes);
  const headers = { chkval: hmac.hmacSHA256(md5, settings.fileCheckKey), md5, v: '1', sessionId };
  const folder = await lockFolder(AppFilePaths.VOICE_FILE_TEMP_PATH, card.deviceId);
  const fileName = `${CommonUtils.uuid()}.aac`;
  const file = `${folder}/${fileName}`;
  try {
    await writeFile(file, bytes);
    const upload = { path: file, fileName, formData: { ...formData } };
    const { data } = await GENERAL_LOCK_API.UPLOAD_VOICE_MSG_FILE(upload, headers);
    const [url = ''] = await shortenUrls([data.url]);
    return {
      fileType: FILE_TYPE,
      url,
      fileSize: bytes.length + OVERHEAD,
      encFileAesKey: lockEncFileAesKey,
      encChecksum: data.encChecksum,
      plainChecksum: data.plainChecksum,
    };
  } finally {
    // It begins with the lock's key.
    await files.remove(file);
  }
}
