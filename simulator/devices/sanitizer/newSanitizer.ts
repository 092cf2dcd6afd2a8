import { randomBytes } from 'node:crypto';
import { settings } from '@orsel/foundation/settings';
import { BleConstant } from '@orsel/sanitizer/logic/BleConstant';
import { sanitizerRow } from '../../sample/devices';
import { buildGeneralQrText } from '../../sample/generalQrCode';
import type { World } from '../../world/World';
import type { Sanitizer } from './Sanitizer';

const hex = (bytes: number) => randomBytes(bytes).toString('hex').toUpperCase();

/** Fresh from the shop: in a table base that has no network yet, and ready for its first phone. */
export function addNewSanitizer(world: World, model = 'R-M3'): Sanitizer {
  const digits = Array.from(randomBytes(9), (byte) => byte % 10);
  const nickname = `New ${hex(4)}`;
  const state = {
    firmwareVersion: '1.2.0',
    macAddr: hex(6),
    barCode: digits.map((digit) => `0${digit}`).join(''),
    deviceModel: model,
  };
  const made = world.sanitizer(sanitizerRow({ nickname, state }, model));
  made.accessory.kind = BleConstant.DEVICE_ACCESSORY_TYPE.DI_ZUO;
  made.isPairing = true;
  made.hadBond = false;
  return made;
}

/** The codes by which the app knows a sanitizer: on its screen, and on its back. */
export function getQrCodes({ row, address, localKey, hadBond }: Sanitizer) {
  const { macAddr, barCode = '' } = row.extData ?? {};
  const active = hadBond ? '11709251200' : '00';
  const key = localKey.toString('hex');
  return {
    own: `${settings.platformUrl}/sanitizer?t=${active}?mac=${address.replaceAll(':', '')}?key=${key}`,
    general: buildGeneralQrText(row.deviceModel, `mac=${macAddr}`),
    barCode: buildGeneralQrText(row.deviceModel, `BAR=${barCode.replace(/0(.)/g, '$1')}`),
  };
}
