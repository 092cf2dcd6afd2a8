import { createDecipheriv, createHash } from 'node:crypto';
import { decrypt } from '../../keys/cipher';
import { lockKey } from '../../keys/lockKeys';
import { sendNetRequest } from '../../net/sendNetRequest';
import { storeObject } from '../../net/uploads';
import { ServiceError } from '../../ServiceError';
import type { GeneralLock } from './GeneralLock';

/** In bytes. A theme's picture is cut into strips, because the lock has memory for only one at a time. */
const MAX_STRIP_SIZE = 48 * 1024;

interface Strip {
  readonly url: string;
  readonly checksum: string;
}

interface Drawing {
  /** Version of the format. Only version 3 has strips. */
  readonly ver: number;
  /** Encrypted with this lock's key. */
  readonly encFileAesKey: string;
  /** Encrypted GIFs, from top to bottom. */
  readonly strips: readonly Strip[];
}

/**
 * Downloads and decrypts a new theme as the lock does. Returns the URLs of its strips, from top to bottom.
 * Throws if the lock couldn't show the theme.
 */
export async function loadThemeStrips(
  { lock: { world, serial } }: GeneralLock,
  themeDesc: string,
): Promise<string[]> {
  const { ver, encFileAesKey, strips }: Drawing = JSON.parse(themeDesc);
  const key = decrypt(encFileAesKey, lockKey(world, serial));
  if (ver !== 3 || strips.length === 0) {
    throw themeError('it has no strips');
  }
  const urls: string[] = [];
  for (const { url, checksum } of strips) {
    const parsedUrl = new URL(url);
    const request = { world, method: 'GET', url: parsedUrl, headers: {}, body: Buffer.alloc(0) };
    const file = Buffer.from((await sendNetRequest(request)).body ?? '');
    const hash = createHash('md5').update(file).digest('hex').toUpperCase();
    if (hash !== checksum) {
      throw themeError("a strip doesn't match its checksum");
    }
    if (file.length >= MAX_STRIP_SIZE) {
      throw themeError('a strip is too large');
    }
    const cipher = createDecipheriv('aes-128-ecb', key, null);
    const strip = Buffer.concat([cipher.update(file), cipher.final()]);
    if (!strip.subarray(0, 4).equals(Buffer.from('GIF8'))) {
      throw themeError("a strip isn't a GIF");
    }
    urls.push(storeObject(world, 'screens', 'strip.gif', strip));
  }
  return urls;
}

const themeError = (reason: string) =>
  new ServiceError('ERROR_SYSTEM_ERROR', `The lock can't draw the theme: ${reason}`);
