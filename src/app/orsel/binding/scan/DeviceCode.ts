import type { GeneralQRCode } from '@orsel/devices/generalQRCode';
import type { DeviceProfile } from '@orsel/devices/profiles/DeviceProfile';
import { CONSTANT } from '@orsel/foundation/constants/CONSTANT';
import { parseJsonObject, stringOrUndefined } from '@orsel/foundation/utils/parseJsonObject';
import { checkUrl } from '@orsel/foundation/utils/StringUtils';

/** What a device shows to be added. */
export interface DeviceCode {
  readonly codeString: string;
  /** Whether this entry of the catalogue is about the device. */
  matches(profile: DeviceProfile): boolean;
}

/** By these a model is known in the general code, written one after another. */
export const deviceMarkFromProfile = (profile: DeviceProfile) =>
  [
    profile.manufacturerId,
    profile.deviceClassId,
    profile.deviceSubclassId,
    profile.deviceModelId,
  ].join('');

export const deviceCodeFromGeneralQR = ({
  codeString,
  deviceMarkString,
}: GeneralQRCode): DeviceCode => ({
  codeString,
  matches: (profile) => !!deviceMarkString && deviceMarkFromProfile(profile) === deviceMarkString,
});

/** The codes of devices that are older than the general one; nothing for any other text. */
export function parseLegacyDeviceCode(codeString: string): DeviceCode | undefined {
  const has = (...words: string[]) => words.every((word) => codeString.includes(word));
  if (!checkUrl(codeString)) {
    return has('mobile', 'sms', 'sn', 'dId', 'key')
      ? deviceCodeFromSerial(codeString, parseSerial(codeString))
      : undefined;
  }
  if (has('sid=', 'uid=', 'sign=', 'data=')) {
    return deviceCodeFromSerial(codeString, codeString.split('uid=')[1]?.slice(0, SERIAL_LENGTH));
  }
  return has('t=', 'key=', 'mac=')
    ? {
        codeString,
        matches: ({ DeviceModel }) => DeviceModel === CONSTANT.DEVICE_PROFILE.DeviceModel.R_M3,
      }
    : undefined;
}

const SERIAL_LENGTH = 16;

function deviceCodeFromSerial(
  codeString: string,
  serial: string | undefined,
): DeviceCode | undefined {
  const sn = serial?.toUpperCase();
  return sn === undefined
    ? undefined
    : {
        codeString,
        matches: ({ SNPrefix }) => !!SNPrefix && sn.startsWith(SNPrefix.toUpperCase()),
      };
}

function parseSerial(json: string) {
  try {
    return stringOrUndefined(parseJsonObject(json).sn);
  } catch {
    // It only sounds like a lock's code.
    return undefined;
  }
}
