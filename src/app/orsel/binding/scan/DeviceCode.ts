import type { GeneralQRCode } from '@orsel/devices/generalQRCode';
import type { DeviceProfile } from '@orsel/devices/profiles/DeviceProfile';
import { CONSTANT } from '@orsel/foundation/constants/CONSTANT';
import { parseJsonObject, stringOrUndefined } from '@orsel/foundation/utils/parseJsonObject';
import { checkUrl } from '@orsel/foundation/utils/StringUtils';

/** A scanned QR code for adding a device. */
export interface DeviceCode {
  readonly codeString: string;
  matches(profile: DeviceProfile): boolean;
}

/** The concatenated IDs that identify a model in the general QR code format. */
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

/** Parses the older formats of QR codes, which some devices still use. Undefined for any other text. */
export function parseLegacyDeviceCode(codeString: string): DeviceCode | undefined {
  const containsAll = (...words: string[]) => words.every((word) => codeString.includes(word));
  if (!checkUrl(codeString)) {
    return containsAll('mobile', 'sms', 'sn', 'dId', 'key')
      ? deviceCodeFromSerial(codeString, parseSerial(codeString))
      : undefined;
  }
  if (containsAll('sid=', 'uid=', 'sign=', 'data=')) {
    // `uid` is the lock's serial number.
    return deviceCodeFromSerial(codeString, codeString.split('uid=')[1]?.slice(0, SERIAL_LENGTH));
  }
  // The code of an air sanitizer.
  return containsAll('t=', 'key=', 'mac=')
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
    // The text only resembles a lock's code.
    return undefined;
  }
}
