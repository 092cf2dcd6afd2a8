import { CommonUtils } from '@orsel/foundation/utils/CommonUtils';

type Bound = string | null | undefined;

const numberAt = (parts: string[], index: number) => Number.parseInt(parts[index] ?? '0', 10);

/** Above zero when the version is the larger one, below zero when the bound is. */
function difference(version: string, bound: string): number {
  const versionParts = version.split('.');
  const boundParts = bound.split('.');
  const length = Math.max(versionParts.length, boundParts.length);
  for (let index = 0; index < length; index++) {
    const distance = numberAt(versionParts, index) - numberAt(boundParts, index);
    // A part that is no number decides nothing: the distance is not-a-number then.
    if (distance) {
      return distance;
    }
  }
  return 0;
}

/**
 * Compares dotted versions, of firmware and of the app, with the ranges of the device profiles. A
 * range holds its minimum but not its maximum.
 */
class ProfileVersionUtils {
  /** Whether the version is the minimum or a later one. */
  compareVersion(minimum: string, version: string): boolean {
    return difference(version, minimum) >= 0;
  }

  isVersionLessThan(maximum: string, version: string): boolean {
    return difference(version, maximum) < 0;
  }

  /** An empty bound, the text "null" included, is open. */
  isShowWithVersion(version: string, minimum: Bound, maximum: Bound): boolean {
    return (
      (CommonUtils.isEmpty(minimum) || this.compareVersion(minimum, version)) &&
      (CommonUtils.isEmpty(maximum) || this.isVersionLessThan(maximum, version))
    );
  }
}

export const profileVersionUtils = new ProfileVersionUtils();
