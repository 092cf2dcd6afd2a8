import { profileVersionUtils } from '@orsel/home/devices/profileVersionUtils';
import { device } from '@platform/device';
import type { BaseComponent } from '../BaseComponent';
import { StoreCore } from './StoreCore';

/** Comparisons of dotted versions. */
export abstract class StoreWithVersionTests<
  View extends BaseComponent = BaseComponent,
> extends StoreCore<View> {
  /** For a device model's minimum app version, which may be empty. */
  currentAppVersionCanAddSelectDevice(minimum?: string): boolean {
    return !minimum || this.compareVersion(minimum, device.appVersion);
  }

  currentAppVersionCanShowDevice(minimum?: string): boolean {
    return this.currentAppVersionCanAddSelectDevice(minimum);
  }

  compareVersion(minimum: string, version: string): boolean {
    return profileVersionUtils.compareVersion(minimum, version);
  }

  isVersionLessThan(maximum: string, version: string): boolean {
    return profileVersionUtils.isVersionLessThan(maximum, version);
  }

  isShowWithVersion(version: string, minimum?: string | null, maximum?: string | null): boolean {
    return profileVersionUtils.isShowWithVersion(version, minimum, maximum);
  }

  /** 1 when `a` is newer, -1 when `b` is, 0 when neither is: 1.2 and 1.2.0 are one version. */
  compareVersionV2(a: string, b: string): 1 | 0 | -1 {
    const left = numbersOf(a);
    const right = numbersOf(b);
    for (let index = 0; index < Math.max(left.length, right.length); index += 1) {
      const difference = (left[index] ?? 0) - (right[index] ?? 0);
      if (difference !== 0) {
        return difference > 0 ? 1 : -1;
      }
    }
    return 0;
  }
}

/** A part that is no number counts as 0. */
const numbersOf = (version: string) => version.split('.').map((part) => Number(part) || 0);
