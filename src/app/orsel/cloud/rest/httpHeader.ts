import { identity } from '@orsel/foundation/constants/identity';
import { getBuildNumber } from '@orsel/foundation/screen/PlatformUtils';
import { device } from '@platform/device';

export type Headers = Record<string, string>;

/** Default headers. They identify the app and the phone. */
class httpHeaderUtils {
  private producer = '';
  private version = '';

  defaultHeaders(): Headers {
    return { ...this.common(), version: this.version, phoneModel: device.model };
  }

  d1_defaultHeaders(): Headers {
    return { ...this.common(), appVersion: this.version };
  }

  private common(): Headers {
    this.producer ||= describePhone();
    this.version ||= device.appVersion;
    const { APPID, SCRECT } = identity.APP_DEVELOPER.LUMORA_APP;
    return {
      'Content-Type': 'application/json',
      producer: this.producer,
      platform: device.os === 'ios' ? '1' : '0',
      appIntVersion: String(getBuildNumber()),
      Authorization: `Bearer ${APPID}${SCRECT}`,
    };
  }
}

export const httpHeader = new httpHeaderUtils();

/**
 * Model and system version, shortened to fit the back ends' database columns: "14,2-17.1" for an iPhone,
 * "MODEL-100-13.0" for an Android phone.
 */
function describePhone() {
  const { os, productName, systemVersion } = device;
  if (os === 'ios') {
    const family = productName.includes('iPhone') ? 'iPhone' : 'iPad';
    return `${productName.replace(family, '')}-${systemVersion}`;
  }
  return `${productName.slice(-10)}-${systemVersion.slice(0, 4)}`;
}
