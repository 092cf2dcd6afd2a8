import { hexUtils } from '@orsel/foundation/utils/hexUtils';
import type { DataReader } from '../protocol/DataReader';

/** Data that is stored on a sanitizer in the factory. The app uses only `vkmSn`, as the serial number. */
export type FactoryParameters = ReturnType<typeof readFactoryParameters>;

export function readFactoryParameters(data: DataReader) {
  return {
    dAppVer: readAppVersion(data),
    vkmOsVer: data.dotted(4),
    uiVer: data.dotted(4),
    entAppVer: data.dotted(4),
    deviceMac: readAddress(data),
    vkmSn: data.hex(16),
    entSn: data.hex(19),
    entVersion: data.dotted(6),
    bleVersion: data.dotted(4),
    deviceSn: data.hex(12),
    deviceModel: data.rawText(6).trim(),
  };
}

/** The last part consists of two hex numbers without leading zeros, such as `A` and `5` in `1.2.A5`. */
function readAppVersion(data: DataReader): string {
  const parts = [data.dotted(2), hexUtils.bytes2HexString(data.take(2), false)];
  return parts.filter((part) => part !== '').join('.');
}

const readAddress = (data: DataReader) =>
  Array.from(data.take(6), (byte) => hexUtils.bytes2HexString([byte])).join(':');
