import { createDecipheriv, createHash } from 'node:crypto';
import { decrypt } from '../../keys/cipher';
import { lockKey } from '../../keys/lockKeys';
import { sendNetRequest } from '../../net/sendNetRequest';
import { storeObject } from '../../net/uploads';
import { ServiceError } from '../../ServiceError';
import type { GeneralLock } from './GeneralLock';

/** The lock keeps one strip at a time in its memory. */
const MEMORY = 48 * 1024;

interface Strip {
  readonly url: string;
  readonly checksum: string;
}

interface Drawing {
  readonly ver: number;
  /** For this lock alone. */
  readonly encFileAesKey: string;
  /** From the top down; each a GIF. */
  readonly strips: readonly Strip[];
}

/** The lock fetches a new theme and draws it, or can't. Gives what it draws, from the top down. */
export async function drawTheme(
  { lock: { world, serial } }: GeneralLock,
  themeDesc: string,
): Promise<string[]> {
  const { ver, encFileAesKey, strips }: Drawing = JSON.parse(themeDesc);
  const key = decrypt(encFileAesKey, lockKey(world, serial));
  if (ver !== 3 || strips.length === 0) {
    throw unreadable('it has no strips');
  }
  const drawn: string[] = [];
  for (const { url, checksum } of strips) {
    const parsedUrl = new URL(url);
    const request = { world, method: 'GET', url: parsedUrl, headers: {}, body: Buffer.alloc(0) };
    const file = Buffer.from((await sendNetRequest(request)).body ?? '');
    const digest = createHash('md5').update(file).digest('hex').toUpperCase();
    if (digest !== checksum) {
      throw unreadable('a strip is another file');
    }
    if (file.length >= MEMORY) {
      throw unreadable('a strip is too large');
    }
    const cipher = createDecipheriv('aes-128-ecb', key, null);
    const strip = Buffer.concat([cipher.update(file), cipher.final()]);
    if (!strip.subarray(0, 4).equals(Buffer.from('GIF8'))) {
      throw unreadable('a strip is no GIF');
    }
    drawn.push(storeObject(world, 'screens', 'strip.gif', strip));
  }
  return drawn;
}

const unreadable = (why: string) =>
  new ServiceError('ERROR_SYSTEM_ERROR', `The lock can't draw the theme: ${why}`);
