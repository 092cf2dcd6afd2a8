import { SystemManager } from '@orsel/cloud/bridges/SystemManager';
import type { CardDeviceInfoModel } from '@orsel/devices/CardDeviceInfoModel';
import { BLEException } from '@orsel/foundation/errors/BLEException';
import { isiOS } from '@orsel/foundation/screen/PlatformUtils';
import { hexUtils } from '@orsel/foundation/utils/hexUtils';
import { BleConstant as ble } from '../BleConstant';
import { sanitizerManagement } from '../SanitizerManagement';
import { SanitizerReturnCode } from '../SanitizerReturnCode';
import { requestOverBle, retryOnTimeout } from './requestOverBle';

const { SUCCESS, ALREADY_AUTHORISED, POWERED_OFF } = SanitizerReturnCode;
const { CONNECT_DEVICE_TYPE_NORMAL: TO_MANAGE, CONNECT_DEVICE_TYPE_SCAN_CODE: TO_BIND } = ble;

/**
 * What the sanitizer wants back for its random code, which only a phone with its key can read. The first
 * byte tells for what the phone is here.
 */
async function decryptRandomCode(randomCode: string, key: string, connectType: number) {
  const plain = hexUtils.hex2Bytes(await new SystemManager().AESDecryptWithData(randomCode, key));
  if (!plain) {
    throw new Error("The sanitizer's random code can't be read");
  }
  return [connectType, ...plain];
}

/** Milliseconds: some sanitizers miss the first questions on a fresh link. */
const getRandomCodeTimeouts = () => (isiOS() ? [3000, 3000] : [700, 700, 700, 700, 700]);

/** Any other refusal may pass: the sanitizer is asked again as if it had said nothing. */
const isFinalReply = ({ retCode }: { readonly retCode: number }) =>
  retCode === SUCCESS || retCode === ALREADY_AUTHORISED || retCode === POWERED_OFF;

/** From then on a sanitizer of the user's can be managed over this link. */
export async function authenticate(card: CardDeviceInfoModel): Promise<void> {
  const randomCode = await requestRandomCode(getRandomCodeTimeouts(), isFinalReply).catch(
    (error) => {
      if (error instanceof BLEException && error.code === ALREADY_AUTHORISED) {
        return undefined;
      }
      throw error;
    },
  );
  if (randomCode !== undefined) {
    await sendDecryptedCode(randomCode, await sanitizerManagement.getLocalAuthKey(card), TO_MANAGE);
  }
}

/** Also shows that the key is this sanitizer's, before anybody saves it. */
export const authenticateForBinding = (
  randomCode: string,
  key: string,
  timeoutMs: number,
): Promise<void> => sendDecryptedCode(randomCode, key, TO_BIND, timeoutMs);

/** Which the phone has to read, to show that it has the key. */
export const requestRandomCode = (timeoutsMs: readonly number[], isAnswer?: typeof isFinalReply) =>
  retryOnTimeout(timeoutsMs, async (timeoutMs) => {
    const code = ble.CMD_GET_BIND_RANDOM_CODE_ACK;
    const question = { timeoutMs, isAnswer };
    return (await requestOverBle(ble.CMD_GET_BIND_RANDOM_CODE, code, question)).randomCode;
  });

async function sendDecryptedCode(
  randomCode: string,
  key: string,
  connectType: number,
  timeoutMs?: number,
): Promise<void> {
  const payload = await decryptRandomCode(randomCode, key, connectType);
  const code = ble.CMD_SEND_CRYPT_BIND_RANDOM_CODE_ACK;
  await requestOverBle(ble.CMD_SEND_CRYPT_BIND_RANDOM_CODE, code, { payload, timeoutMs });
}
