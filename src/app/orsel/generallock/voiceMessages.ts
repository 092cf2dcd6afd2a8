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
import { tryRead } from '@orsel/foundation/utils/tryRead';
import type { LockIds } from '@orsel/lockfamilies/lockIds';
import { files, folders } from '@platform/files';
import { decryptFile } from './shared/fileCipher';
import { cacheFileName, createLockFolder, shortenUrls } from './shared/lockFiles';
import { getLockPubKeyAndFileAseKey } from './shared/lockKeys';
import {
  dedupeConcurrent,
  fetchFile,
  isIntact,
  md5Checksum,
  readFileBytes,
  writeFile,
} from './shared/phoneFiles';

const NONE = themes.VoiceMessageStatus.INIT;
const FILE_TYPE = 'mp3';
/** The cloud doesn't report the size of the encrypted file, so the app estimates it. */
const ENCRYPTION_OVERHEAD_BYTES = 64;

/** A voice message in the cloud, encrypted with the lock's file key. */
export interface VoiceFile {
  readonly url: string;
  readonly fileType: string;
  /** MD5 of the encrypted file, and of the recording. */
  readonly encChecksum: string;
  readonly plainChecksum: string;
}

export interface UserVoiceMessage extends Readonly<Omit<VoiceMessage, 'extData'>> {
  /** `duration`: seconds. */
  readonly extData: VoiceFile & { readonly duration: number };
}

/** Returns the message that the lock plays when this user comes home. `userId`: the user's ID on the lock. */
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

/** With this error code, the app shows `text` instead of a message of its own. */
const createDamagedError = (text: string) =>
  new ApiException(errorCodes.ERROR_HTTP_SEND_NOTIFY, text);

/**
 * Returns no bytes if the decryption fails, e.g. because the lock has a new key after a reset. The caller
 * then finds a wrong checksum.
 */
const decryptRecording = (encrypted: Uint8Array, key: string): Uint8Array =>
  tryRead('A voice message', () => decryptFile(key, encrypted)) ?? new Uint8Array();

/**
 * Returns the path of the decrypted recording. `deviceId` only selects the folder for the files. It may come
 * from a web page and be wrong, so the key is always that of `card`.
 */
export async function getVoiceMsgFile(
  card: LockIds,
  { url, fileType, encChecksum, plainChecksum }: VoiceFile,
  deviceId = card.deviceId,
): Promise<string> {
  const name = cacheFileName(url, fileType, FILE_TYPE);
  const path = `${await createLockFolder(AppFilePaths.DECRYPT_VOICE_FILE_PATH, deviceId)}/${name}`;
  await dedupeConcurrent(path, async () => {
    if (await isIntact(path, plainChecksum)) {
      return;
    }
    const folder = await createLockFolder(AppFilePaths.ENCRYPT_VOICE_FILE_PATH, deviceId);
    const encryptedPath = `${folder}/${name}`;
    if (!(await isIntact(encryptedPath, encChecksum))) {
      await fetchFile(url, encryptedPath, encChecksum, createDamagedError('密文 MD5 校验不通过'));
    }
    const { fileAesKeyHex } = await getLockPubKeyAndFileAseKey(card);
    const recording = decryptRecording(await readFileBytes(encryptedPath), fileAesKeyHex);
    if (!CommonUtils.equals(md5Checksum(recording), plainChecksum)) {
      throw createDamagedError('明文 MD5 校验不通过');
    }
    await writeFile(path, recording);
  });
  return path;
}

/** Resolves to the duration and the decrypted file. The caller plays it. */
export async function playEncVoiceMsgFile(card: LockIds, userId: number | string) {
  const message = await getUserVoiceMessage(card, userId);
  if (!message) {
    throw new Error('The user has no voice message');
  }
  const { extData } = message;
  return { duration: extData.duration, path: await getVoiceMsgFile(card, extData) };
}

export interface Recording {
  /** Must be in the app's folder of recordings. */
  readonly path: string;
  /** Additional form fields of the upload, such as the sample rate. */
  readonly formData?: Readonly<Record<string, string>>;
}

/** Describes the file in the format that the lock and the web page expect. */
export interface UploadedVoiceFile extends VoiceFile {
  readonly fileSize: number;
  readonly encFileAesKey: string;
}

/**
 * Uploads the lock's file key, followed by the recording. The cloud converts the recording to MP3 and
 * encrypts it with this key.
 */
export async function uploadVoiceMsgFile(
  card: LockIds,
  { path, formData = {} }: Recording,
): Promise<UploadedVoiceFile> {
  // The path comes from a web page, which must not access other files of the app.
  if (!path.startsWith(`${folders.documents}/audio/`) || path.includes('..')) {
    throw new Error("The file isn't a recording of the app");
  }
  const sessionId = Config.getInstance().getSessionId();
  const { fileAesKeyBase64, lockEncFileAesKey } = await getLockPubKeyAndFileAseKey(card);
  const key = Uint8Array.from(base64ToArrayBuffer(fileAesKeyBase64));
  const bytes = concatBytes(key, await readFileBytes(path));
  const md5 = md5Checksum(bytes);
  const headers = { chkval: hmac.hmacSHA256(md5, settings.fileCheckKey), md5, v: '1', sessionId };
  const folder = await createLockFolder(AppFilePaths.VOICE_FILE_TEMP_PATH, card.deviceId);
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
      fileSize: bytes.length + ENCRYPTION_OVERHEAD_BYTES,
      encFileAesKey: lockEncFileAesKey,
      encChecksum: data.encChecksum,
      plainChecksum: data.plainChecksum,
    };
  } finally {
    // The file contains the lock's key.
    await files.remove(file);
  }
}
