import type { DeviceProfile } from '@orsel/devices/profiles/DeviceProfile';
import { Config } from '@orsel/foundation/session/Config';
import { parseJsonObject } from '@orsel/foundation/utils/parseJsonObject';
import type { BindingCode } from '@orsel/generallock/binding';

/** Texts of the screen on which a lock is bound. */
export type LockCodeError = 'scanQRContent' | 'phoneNumberNotMatchTitle' | 'deviceNotMatchTitle';

const modelFields = ['subMF', 'subBrand', 'subModel'] as const;

/**
 * What a lock says to the phone that is to administer it, or why that is not for this phone. A code of
 * the second form names the model more exactly: it has to be that of `profile`, if there is one.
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
    // Any text may stand in a code.
    return {};
  }
}
