import { CommonUtils } from '@orsel/foundation/utils/CommonUtils';

type Bound = string | null | undefined;

const numberAt = (parts: string[], index: number) => Number.parseInt(parts[index] ?? '0', 10);

/** Positive if `version` is higher than `bound`, negative if it is lower. */
function diffVersions(version: string, bound: string): number {
  const versionParts = version.split('.');
  const boundParts = bound.split('.');
  const length = Math.max(versionParts.length, boundParts.length);
  for (let index = 0; index < length; index++) {
    const difference = numberAt(versionParts, index) - numberAt(boundParts, index);
    // NaN if a part isn't a number. Such parts count as equal.
    if (difference) {
      return difference;
    }
  }
  return 0;
}

/**
 * Compares firmware and app versions with the version ranges of device profiles. A range includes its minimum
 * but not its maximum.
 */
class ProfileVersionUtils {
  /** True if `version` is `minimum` or higher. */
  compareVersion(minimum: string, version: string): boolean {
    return diffVersions(version, minimum) >= 0;
  }

  /** True if `version` is lower than `maximum`. */
  isVersionLessThan(maximum: string, version: string): boolean {
    return diffVersions(version, maximum) < 0;
  }

  /** True if `version` is in the range. A bound that is empty or the text "null" sets no limit. */
  isShowWithVersion(version: string, minimum: Bound, maximum: Bound): boolean {
    return (
      (CommonUtils.isEmpty(minimum) || this.compareVersion(minimum, version)) &&
      (CommonUtils.isEmpty(maximum) || this.isVersionLessThan(maximum, version))
    );
  }
}

export const profileVersionUtils = new ProfileVersionUtils();
