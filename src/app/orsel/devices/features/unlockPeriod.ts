import { settings } from '@orsel/foundation/settings';
import type { Feature } from '../profiles/FeaturesProfile';
import { isVersionInRanges } from './featureRules';

type VersionCheck = (minor: number, patch: number) => boolean;

/**
 * Firmware versions that support unlock periods although the profile doesn't list them. The keys are the IDs
 * of this app's variants (`settings.appId`).
 */
const extraFirmware: Readonly<Record<string, VersionCheck | undefined>> = {
  '10002': (minor, patch) => patch >= 10766 && (minor === 28 || minor === 29),
  '10003': (minor, patch) => patch >= 10706 || minor >= 30,
};

/** True if the times at which a user may unlock can be limited. */
export function hasUnlockPeriod(
  entry: Feature | undefined,
  firmware: string,
  appId: string = settings.appId,
): boolean {
  if (!entry) {
    return false;
  }
  const [, minor = Number.NaN, patch = Number.NaN] = firmware
    .split('.')
    .map((part) => Number.parseInt(part, 10));
  return (
    isVersionInRanges(firmware, entry.SupportVersions) || !!extraFirmware[appId]?.(minor, patch)
  );
}
