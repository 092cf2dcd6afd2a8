/*
 * Simulates the upload of voice messages: it takes a form with one file, encrypts the recording in
 * it and stores the result as a new object. A request must pass the session check and then two
 * check values over the whole file, key included. The answer carries the object's URL and the MD5
 * of the recording before and after encryption.
 */
import { createCipheriv, createHash, createHmac } from 'node:crypto';
import { voiceUpload } from '@orsel/cloud/api/generalLockCalls';
import { errorCodes } from '@orsel/foundation/constants/errorCodes';
import { settings } from '@orsel/foundation/settings';
import { sessions } from '../../cloud/accounts/Sessions';
import { jsonResponse, type NetRequest, site } from '../Site';
import { storeObject } from '../uploads';

const errorResponse = (code: keyof typeof errorCodes, error: string) =>
  jsonResponse({ resultCode: errorCodes[code], error });

/**
 * The HMAC covers the 16 bytes that the hex digits stand for, not their text.
 */
const fileCheckValue = (md5: string) =>
  createHmac('sha256', Buffer.from(settings.fileCheckKey, 'hex'))
    .update(Buffer.from(md5, 'hex'))
    .digest('hex');

/**
 * Upper case matters, because the `md5` header is compared with this string exactly.
 */
const md5Hex = (bytes: Uint8Array) => createHash('md5').update(bytes).digest('hex').toUpperCase();

/** Node's `FormData`. React Native's types declare the class without methods for reading. */
interface ReceivedForm {
  get(name: string): { arrayBuffer(): Promise<ArrayBuffer> } | null;
}

async function readUploadedFile({ headers, body }: NetRequest): Promise<Buffer> {
  // The content type contains the form's boundary, without which `formData()` can't split the
  // body.
  const formHeaders = { 'content-type': headers['content-type'] ?? '' };
  const form = await new Response(new Uint8Array(body), { headers: formHeaders }).formData();
  const file = (form as unknown as ReceivedForm).get('file');
  return Buffer.from((await file?.arrayBuffer()) ?? new ArrayBuffer());
}

/**
 * Encrypts an uploaded recording. The first 16 bytes of the file are the key, and the rest is the recording.
 * The real service also converts the recording.
 */
export const transcoder = site([settings.platformUrl + voiceUpload.path], {
  async answer(request) {
    const { world, headers } = request;
    if (!sessions(world).find(headers.sessionid ?? '')) {
      return errorResponse('ERROR_HTTP_AUTH_EXPIRE', 'Nobody is signed in');
    }
    const file = await readUploadedFile(request);
    if (headers.md5 !== md5Hex(file) || headers.chkval !== fileCheckValue(headers.md5)) {
      return errorResponse('ERROR_SYSTEM_ERROR', 'The check value is not that of the file');
    }
    const [key, recording] = [file.subarray(0, 16), file.subarray(16)];
    const cipher = createCipheriv('aes-128-ecb', key, null);
    // Padding fills the last block of 16 bytes: 30 bytes of recording become 32, and 32 become 48.
    const encrypted = Buffer.concat([cipher.update(recording), cipher.final()]);
    const data = {
      url: storeObject(world, 'voices', 'message.mp3', encrypted),
      plainChecksum: md5Hex(recording),
      encChecksum: md5Hex(encrypted),
    };
    world.events.add({ kind: 'call', title: 'UPLOAD_VOICE_MSG_FILE', text: 'OK' });
    return jsonResponse({ resultCode: 0, data });
  },
});
