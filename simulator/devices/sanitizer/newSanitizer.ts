import { randomBytes } from 'node:crypto';
import { settings } from '@orsel/foundation/settings';
import { BleConstant } from '@orsel/sanitizer/logic/BleConstant';
import { sanitizerRow } from '../../sample/devices';
import { buildGeneralQrText } from '../../sample/generalQrCode';
import type { World } from '../../world/World';
import type { Sanitizer } from './Sanitizer';

const randomHex = (bytes: number) => randomBytes(bytes).toString('hex').toUpperCase();

/** Adds a factory-new sanitizer in its table base. It has no network yet and shows its QR code. */
export function addNewSanitizer(world: World, model = 'R-M3'): Sanitizer {
  const digits = Array.from(randomBytes(9), (byte) => byte % 10);
  const nickname = `New ${randomHex(4)}`;
  const state = {
    firmwareVersion: '1.2.0',
    macAddr: randomHex(6),
    // One byte for each digit, in hex.
    barCode: digits.map((digit) => `0${digit}`).join(''),
    deviceModel: model,
  };
  const sanitizer = world.sanitizer(sanitizerRow({ nickname, state }, model));
  sanitizer.accessory.kind = BleConstant.DEVICE_ACCESSORY_TYPE.DI_ZUO;
  sanitizer.isPairing = true;
  sanitizer.hadBond = false;
  return sanitizer;
}

/**
 * The QR codes that the app can scan. `own` is on the sanitizer's screen. The others are on its back and
 * contain the Bluetooth address or the digits of the bar code.
 */
export function getQrCodes({ row, address, localKey, hadBond }: Sanitizer) {
  const { macAddr, barCode = '' } = row.extData ?? {};
  // First digit: 1 if the sanitizer has been activated. The rest is the activation time in seconds.
  const activation = hadBond ? '11709251200' : '00';
  const key = localKey.toString('hex');
  return {
    // The sanitizer separates all parameters with question marks.
    own: `${settings.platformUrl}/sanitizer?t=${activation}?mac=${address.replaceAll(':', '')}?key=${key}`,
    general: buildGeneralQrText(row.deviceModel, `mac=${macAddr}`),
    barCode: buildGeneralQrText(row.deviceModel, `BAR=${barCode.replace(/0(.)/g, '$1')}`),
  };
}
