import { BleConstant as ble } from '@orsel/sanitizer/logic/BleConstant';
import { u16 } from '../../lock/fields';
import type { Sanitizer } from '../Sanitizer';
import { encodeTextField, type SanitizerCommands, sanitizerSuccess, u32 } from './Commands';

const NOT_PAIRING = 4611;
/** When a used sanitizer was activated: 1 March 2024, in seconds. */
const IN_USE_SINCE = Date.UTC(2024, 2, 1) / 1000;

/** Data set during manufacture. The app only uses the serial number, so most other values are arbitrary. */
const factoryData = ({ serial, address }: Sanitizer) => [
  ...[Buffer.of(1, 3, 0, 0), Buffer.of(2, 0, 1, 0), Buffer.of(1, 1, 0, 0), Buffer.of(1, 0, 2, 0)],
  Buffer.from(address.replaceAll(':', ''), 'hex'),
  Buffer.from(serial, 'hex'),
  ...[Buffer.alloc(19, 0xe1), Buffer.of(1, 0, 0, 0, 2, 0), Buffer.of(1, 4, 0, 0)],
  ...[Buffer.alloc(12, 0xd1), encodeTextField('R-M3', 6)],
];

/** Commands from a phone that is about to bind the sanitizer. */
export const binding: SanitizerCommands = {
  [ble.CMD_GET_AUTH_INFO]({ isPairing, localKey, hadBond }) {
    const bondFlag = hadBond ? 1 : 0;
    // After the key: whether the sanitizer has been activated, when, and whether it has been bound before.
    return isPairing
      ? sanitizerSuccess(localKey, bondFlag, u32(bondFlag && IN_USE_SINCE), bondFlag)
      : u16(NOT_PAIRING);
  },

  [ble.CMD_GET_DEVICE_INFO]: (sanitizer) => sanitizerSuccess(...factoryData(sanitizer)),
};
