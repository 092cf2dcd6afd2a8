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
 * Returns the purpose of the connection and the decrypted random code, which proves that the phone has the
 * key.
 */
async function createAuthenticationPayload(randomCode: string, key: string, connectType: number) {
  const plain = hexUtils.hex2Bytes(await new SystemManager().AESDecryptWithData(randomCode, key));
  if (!plain) {
    throw new Error("The sanitizer's random code could not be decrypted");
  }
  return [connectType, ...plain];
}

/** Milliseconds for each attempt. Some sanitizers miss the first requests on a new connection. */
const getRandomCodeTimeouts = () => (isiOS() ? [3000, 3000] : [700, 700, 700, 700, 700]);

/** Other return codes may be temporary. They are ignored, so the request times out and is repeated. */
const isFinalAnswer = ({ retCode }: { readonly retCode: number }) =>
  retCode === SUCCESS || retCode === ALREADY_AUTHORISED || retCode === POWERED_OFF;

/** Authenticates this phone, so that the sanitizer accepts commands over the connection. */
export async function authenticate(card: CardDeviceInfoModel): Promise<void> {
  const randomCode = await requestRandomCode(getRandomCodeTimeouts(), isFinalAnswer).catch(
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

/** Authenticates this phone. This also verifies `key` before it is saved in the cloud. */
export const authenticateForBinding = (
  randomCode: string,
  key: string,
  timeoutMs: number,
): Promise<void> => sendDecryptedCode(randomCode, key, TO_BIND, timeoutMs);

export const requestRandomCode = (timeoutsMs: readonly number[], isAnswer?: typeof isFinalAnswer) =>
  retryOnTimeout(timeoutsMs, async (timeoutMs) => {
    const answerCode = ble.CMD_GET_BIND_RANDOM_CODE_ACK;
    const options = { timeoutMs, isAnswer };
    return (await requestOverBle(ble.CMD_GET_BIND_RANDOM_CODE, answerCode, options)).randomCode;
  });

async function sendDecryptedCode(
  randomCode: string,
  key: string,
  connectType: number,
  timeoutMs?: number,
): Promise<void> {
  const payload = await createAuthenticationPayload(randomCode, key, connectType);
  const answerCode = ble.CMD_SEND_CRYPT_BIND_RANDOM_CODE_ACK;
  await requestOverBle(ble.CMD_SEND_CRYPT_BIND_RANDOM_CODE, answerCode, { payload, timeoutMs });
}
