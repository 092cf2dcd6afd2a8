import { AppFilePaths } from '@orsel/cloud/bridges/AppFilePaths';
import { getFileName } from '@orsel/foundation/utils/StringUtils';
import type { LockIds } from '@orsel/lockfamilies/lockIds';
import { files } from '@platform/files';
import { decryptFile } from './shared/fileCipher';
import { cacheFileName, createLockFolder } from './shared/lockFiles';
import { getLockPubKeyAndFileAseKey } from './shared/lockKeys';
import { dedupeConcurrent, fetchFile, readFileBytes, writeFile } from './shared/phoneFiles';
import type { Theme } from './themes';

// The encrypted and the decrypted picture of a theme stay on the phone until the cache is cleared.

/** Downloads the picture, which is encrypted with the lock's file key. */
export async function downloadTheme(
  { themeDesc }: Pick<Theme, 'themeDesc'>,
  { deviceId }: LockIds,
): Promise<{ filePath: string }> {
  const { url = '', fileType = '', checksum = '' } = themeDesc;
  const folder = await createLockFolder(AppFilePaths.ENCRYPT_THEME_PATH, deviceId);
  const filePath = `${folder}/${cacheFileName(url, fileType, 'jpg')}`;
  await dedupeConcurrent(filePath, async () => {
    if (!(await files.exists(filePath))) {
      await fetchFile(url, filePath, checksum);
    }
  });
  return { filePath };
}

export async function decryptTheme(
  encryptedPath: string,
  card: LockIds,
): Promise<{ filePath: string; fileName: string }> {
  const folder = await createLockFolder(AppFilePaths.DECRYPT_THEME_PATH, card.deviceId);
  const fileName = getFileName(encryptedPath);
  const filePath = `${folder}/${fileName}`;
  await dedupeConcurrent(filePath, async () => {
    if (!(await files.exists(filePath))) {
      const { fileAesKeyHex } = await dedupeConcurrent(`key of ${card.deviceId}`, () =>
        getLockPubKeyAndFileAseKey(card),
      );
      await writeFile(filePath, decryptFile(fileAesKeyHex, await readFileBytes(encryptedPath)));
    }
  });
  return { filePath, fileName };
}
