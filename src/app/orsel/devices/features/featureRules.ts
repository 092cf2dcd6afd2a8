import { CommonUtils } from '@orsel/foundation/utils/CommonUtils';
import type { Feature, FeatureCode, FeaturesProfile } from '../profiles/FeaturesProfile';
import type { VersionRange } from '../profiles/LocalizedFields';
import { profileVersionUtils } from '../profileVersionUtils';

export interface DeviceWithFeatures {
  readonly featuresProfile?: FeaturesProfile | null;
  /** Firmware version. Empty if it is unknown. */
  readonly currentVersion: string;
}

type Version = string | null | undefined;

const findEntry = ({ featuresProfile }: DeviceWithFeatures, code: FeatureCode) =>
  featuresProfile?.find(({ Code }) => Code === code);

/** Without ranges, all versions are included. */
export const isVersionInRanges = (version: string, ranges: readonly VersionRange[] = []) =>
  ranges.length === 0 ||
  ranges.some(({ MinVersion, MaxVersion }) =>
    profileVersionUtils.isShowWithVersion(version, MinVersion, MaxVersion),
  );

const supports = (entry: Feature | undefined, version: string) =>
  entry !== undefined && isVersionInRanges(version, entry.SupportVersions);

// Each of these functions creates the check for one feature. `checkFirmware` and `checkKnownFirmware` use the
// device's firmware version. `checkGivenVersion`, `checkOptionalVersion` and `checkMinVersion` use the
// version that the caller passes.

export const checkListed = (code: FeatureCode) => (device: DeviceWithFeatures) =>
  findEntry(device, code) !== undefined;

/** If the version is unknown, a feature without version ranges is still supported. */
export const checkFirmware = (code: FeatureCode) => (device: DeviceWithFeatures) =>
  supports(findEntry(device, code), device.currentVersion);

/** If the version is unknown, no feature is supported. */
export const checkKnownFirmware = (code: FeatureCode) => (device: DeviceWithFeatures) =>
  device.currentVersion !== '' && supports(findEntry(device, code), device.currentVersion);

/** Without a version, no feature is supported. */
export const checkGivenVersion =
  (code: FeatureCode) => (device: DeviceWithFeatures, version?: Version) =>
    !!version && supports(findEntry(device, code), version);

/** Without a version, a feature without version ranges is still supported. */
export const checkOptionalVersion =
  (code: FeatureCode) => (device: DeviceWithFeatures, version?: Version) =>
    supports(findEntry(device, code), CommonUtils.isEmpty(version) ? '' : version);

/**
 * True if the version is at least the entry's `MinVersion`. If there are several entries, the last one
 * counts.
 */
export const checkMinVersion =
  (code: FeatureCode) =>
  ({ featuresProfile }: DeviceWithFeatures, version?: Version) => {
    const entry = featuresProfile?.findLast(({ Code }) => Code === code);
    return (
      !!version &&
      entry !== undefined &&
      profileVersionUtils.compareVersion(entry.MinVersion ?? '', version)
    );
  };

/** Creates a check that returns the result of `read` for the feature's entry in the profile. */
export const readEntry =
  <Result>(code: FeatureCode, read: (entry: Feature | undefined, firmware: string) => Result) =>
  (device: DeviceWithFeatures) =>
    read(findEntry(device, code), device.currentVersion);
