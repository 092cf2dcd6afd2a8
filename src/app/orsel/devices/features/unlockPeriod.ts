import { settings } from '@orsel/foundation/settings';
import type { Feature } from '../profiles/FeaturesProfile';
import { isVersionInRanges } from './featureRules';

type VersionCheck = (minor: number, patch: number) => boolean;

/** Apps with these IDs support unlock periods on more firmware versions than the profile lists. */
const extraFirmware: Readonly<Record<string, VersionCheck | undefined>> = {
  '10002': (minor, patch) => patch >= 10766 && (minor === 28 || minor === 29),
  '10003': (minor, patch) => patch >= 10706 || minor >= 30,
};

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
