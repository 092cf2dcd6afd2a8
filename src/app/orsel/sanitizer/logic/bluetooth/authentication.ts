import { SystemManager } from '@orsel/cloud/bridges/SystemManager';
import type { CardDeviceInfoModel } from '@orsel/devices/CardDeviceInfoModel';
import { BLEException } from '@orsel/foundation/errors/BLEException';
import { isiOS } from '@orsel/foundation/screen/PlatformUtils';
import { hexUtils } from '@orsel/foundation/utils/hexUtils';
import { BleConstant as ble } from '../BleConstant';
import { sanitizerManagement } from '../SanitizerManagement';
import { SanitizerReturnCode } from '../SanitizerReturnCode';
import { insist, obtainNearby } from './requestOverBle';

const { SUCCESS, ALREADY_AUTHORISED, POWERED_OFF } = SanitizerReturnCode;
const { CONNECT_DEVICE_TYPE_NORMAL: TO_MANAGE, CONNECT_DEVICE_TYPE_SCAN_CODE: TO_BIND } = ble;

/**
 * What the sanitizer wants back for its random code, which only a phone with its key can read. The first
 * byte tells for what the phone is here.
 */
async function proofFor(randomCode: string, key: string, connectType: number) {
  const plain = hexUtils.hex2Bytes(await new SystemManager().AESDecryptWithData(randomCode, key));
  if (!plain) {
    throw new Error("The sanitizer's random code can't be read");
  }
  return [connectType, ...plain];
}

/** Milliseconds: some sanitizers miss the first questions on a fresh link. */
const waitsToManage = () => (isiOS() ? [3000, 3000] : [700, 700, 700, 700, 700]);

/** Any other refusal may pass: the sanitizer is asked again as if it had said nothing. */
const isFinal = ({ retCode }: { readonly retCode: number }) =>
  retCode === SUCCESS || retCode === ALREADY_AUTHORISED || retCode === POWERED_OFF;

/** From then on a sanitizer of the user's can be managed over this link. */
export async function proveToOwn(card: CardDeviceInfoModel): Promise<void> {
  const randomCode = await askForCode(waitsToManage(), isFinal).catch((failure) => {
    if (failure instanceof BLEException && failure.code === ALREADY_AUTHORISED) {
      return undefined;
    }
    throw failure;
  });
  if (randomCode !== undefined) {
    await answerCode(randomCode, await sanitizerManagement.localAuthKey(card), TO_MANAGE);
  }
}

/** Also shows that the key is this sanitizer's, before anybody saves it. */
export const proveToNew = (randomCode: string, key: string, patience: number): Promise<void> =>
  answerCode(randomCode, key, TO_BIND, patience);

/** Which the phone has to read, to show that it has the key. */
export const askForCode = (waits: readonly number[], isAnswer?: typeof isFinal) =>
  insist(waits, async (patience) => {
    const code = ble.CMD_GET_BIND_RANDOM_CODE_ACK;
    const question = { patience, isAnswer };
    return (await obtainNearby(ble.CMD_GET_BIND_RANDOM_CODE, code, question)).randomCode;
  });

async function answerCode(
  randomCode: string,
  key: string,
  connectType: number,
  patience?: number,
): Promise<void> {
  const payload = await proofFor(randomCode, key, connectType);
  const code = ble.CMD_SEND_CRYPT_BIND_RANDOM_CODE_ACK;
  await obtainNearby(ble.CMD_SEND_CRYPT_BIND_RANDOM_CODE, code, { payload, patience });
}
