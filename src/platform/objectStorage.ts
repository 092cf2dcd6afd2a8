import { hmac } from '@noble/hashes/hmac.js';
import { sha1 } from '@noble/hashes/legacy.js';
import { utf8ToBytes } from '@noble/hashes/utils.js';
import { files } from './files';
import type { UploadToken } from './objectStorage.types';
import { serverTime } from './serverTime';

const RETRIES = 2;
const CONTENT_TYPE = 'application/octet-stream';

/** Uploads a file from the phone. The token determines where it is stored. */
export async function uploadObject(token: UploadToken, filePath: string): Promise<void> {
  const [, scheme = 'https', host = ''] = /^(?:(https?):\/\/)?([^/]+)/.exec(token.endpoint) ?? [];
  const objectPath = token.objectName.split('/').map(encodeURIComponent).join('/');
  const url = `${scheme}://${token.bucketName}.${host}/${objectPath}`;
  for (let retriesLeft = RETRIES; ; retriesLeft -= 1) {
    const outcome = await attempt(() => files.upload(filePath, url, signedHeaders(token)));
    if (outcome.status === 200) {
      return;
    }
    // Retries after network and server errors only. A 4xx response would be the same next time.
    if (retriesLeft === 0 || (outcome.status && outcome.status < 500)) {
      // After a network error, `outcome` contains its `cause`.
      throw new Error(`The upload failed: ${outcome.status ?? 'no answer'}`, outcome);
    }
  }
}

async function attempt(upload: () => Promise<number>) {
  try {
    return { status: await upload() };
  } catch (cause) {
    return { cause };
  }
}

function signedHeaders(token: UploadToken) {
  // The storage refuses dates that are off by more than 15 minutes, so the phone's clock isn't used.
  const date = new Date(serverTime()).toUTCString();
  const linesToSign = [
    'PUT',
    // No MD5 hash of the file.
    '',
    CONTENT_TYPE,
    date,
    `x-oss-date:${date}`,
    `x-oss-security-token:${token.securityToken}`,
    `/${token.bucketName}/${token.objectName}`,
  ];
  return {
    'Content-Type': CONTENT_TYPE,
    'x-oss-date': date,
    'x-oss-security-token': token.securityToken,
    Authorization: `OSS ${token.accessKeyId}:${signature(token.accessKeySecret, linesToSign)}`,
  };
}

export function signature(secret: string, lines: string[]): string {
  const bytes = hmac(sha1, utf8ToBytes(secret), utf8ToBytes(lines.join('\n')));
  return btoa(String.fromCharCode(...bytes));
}
