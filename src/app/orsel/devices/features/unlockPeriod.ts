import { settings } from '@orsel/foundation/settings';
import type { Feature } from '../profiles/FeaturesProfile';
import { isVersionInRanges } from './featureRules';

type Early = (second: number, third: number) => boolean;

/** Firmware outside the ranges that has the feature all the same, by the app it was made for. */
const earlyFirmware: Readonly<Record<string, Early | undefined>> = {
  '10002': (second, third) => third >= 10766 && (second === 28 || second === 29),
  '10003': (second, third) => third >= 10706 || second >= 30,
};

export function hasUnlockPeriod(
  entry: Feature | undefined,
  firmware: string,
  appId: string = settings.appId,
): boolean {
  if (!entry) {
    return false;
  }
  const [, second = Number.NaN, third = Number.NaN] = firmware
    .split('.')
    .map((part) => Number.parseInt(part, 10));
  return (
    isVersionInRanges(firmware, entry.SupportVersions) || !!earlyFirmware[appId]?.(second, third)
  );
}
