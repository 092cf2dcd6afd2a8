import type { DeviceProfile } from '@orsel/devices/profiles/DeviceProfile';
import { Config } from '@orsel/foundation/session/Config';
import { parseJsonObject } from '@orsel/foundation/utils/parseJsonObject';
import type { BindingCode } from '@orsel/generallock/binding';

/** Text keys under `bindScanQRLockResultPage`. */
export type LockCodeError = 'scanQRContent' | 'phoneNumberNotMatchTitle' | 'deviceNotMatchTitle';

const modelFields = ['subMF', 'subBrand', 'subModel'] as const;

/**
 * Parses the QR code of a new lock. Returns an error if the code is invalid or for another phone number.
 * Version 2 of the code contains the exact model, which must match `profile`.
 */
export function parseLockCode(json: string, profile?: DeviceProfile): BindingCode | LockCodeError {
  const fields = parseRecord(json);
  if (['mobile', 'sms', 'sn', 'dId', 'key', 'tId'].some((name) => !(name in fields))) {
    return 'scanQRContent';
  }
  const config = Config.getInstance();
  if (fields.mobile !== `${config.getCountryCode()}${config.getAccount()}`) {
    return 'phoneNumberNotMatchTitle';
  }
  if (profile && fields.v === 2) {
    if (modelFields.some((name) => !(name in fields))) {
      return 'scanQRContent';
    }
    if (modelFields.some((name) => fields[name] !== profile[name])) {
      return 'deviceNotMatchTitle';
    }
  }
  return {
    tid: String(fields.tId),
    deviceId: String(fields.dId),
    verifyCode: String(fields.sms),
    lockSn: String(fields.sn),
    tempKey: String(fields.key),
  };
}

function parseRecord(json: string): Readonly<Record<string, unknown>> {
  try {
    return parseJsonObject(json);
  } catch {
    // A QR code can contain any text.
    return {};
  }
}
