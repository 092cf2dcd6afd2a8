import { createCipheriv, createHash, createHmac } from 'node:crypto';
import { voiceUpload } from '@orsel/cloud/api/generalLockCalls';
import { errorCodes } from '@orsel/foundation/constants/errorCodes';
import { settings } from '@orsel/foundation/settings';
import { sessions } from '../../cloud/accounts/Sessions';
import { jsonResponse, type NetRequest, site } from '../Site';
import { storeObject } from '../uploads';

const refused = (code: keyof typeof errorCodes, error: string) =>
  jsonResponse({ resultCode: errorCodes[code], error });

/** Of a file's digest, which is a text of hex digits. */
const checkValue = (md5: string) =>
  createHmac('sha256', Buffer.from(settings.fileCheckKey, 'hex'))
    .update(Buffer.from(md5, 'hex'))
    .digest('hex');

const digest = (bytes: Uint8Array) => createHash('md5').update(bytes).digest('hex').toUpperCase();

/** As Node has it. The types of React Native, which stand before, know only how to fill a form. */
interface ReceivedForm {
  get(name: string): { arrayBuffer(): Promise<ArrayBuffer> } | null;
}

async function fileIn({ headers, body }: NetRequest): Promise<Buffer> {
  const type = { 'content-type': headers['content-type'] ?? '' };
  const sent = await new Response(new Uint8Array(body), { headers: type }).formData();
  const file = (sent as unknown as ReceivedForm).get('file');
  return Buffer.from((await file?.arrayBuffer()) ?? new ArrayBuffer());
}

/** Takes a recording behind the key under which it is to lie in the cloud. Here it stays as it is. */
export const transcoder = site([settings.platformUrl + voiceUpload.path], {
  async answer(request) {
    const { world, headers } = request;
    if (!sessions(world).find(headers.sessionid ?? '')) {
      return refused('ERROR_HTTP_AUTH_EXPIRE', 'Nobody is signed in');
    }
    const file = await fileIn(request);
    if (headers.md5 !== digest(file) || headers.chkval !== checkValue(headers.md5)) {
      return refused('ERROR_SYSTEM_ERROR', 'The check value is not that of the file');
    }
    const [key, recording] = [file.subarray(0, 16), file.subarray(16)];
    const cipher = createCipheriv('aes-128-ecb', key, null);
    const enciphered = Buffer.concat([cipher.update(recording), cipher.final()]);
    const data = {
      url: storeObject(world, 'voices', 'message.mp3', enciphered),
      plainChecksum: digest(recording),
      encChecksum: digest(enciphered),
    };
    world.events.add({ kind: 'call', title: 'UPLOAD_VOICE_MSG_FILE', text: 'OK' });
    return jsonResponse({ resultCode: 0, data });
  },
});
