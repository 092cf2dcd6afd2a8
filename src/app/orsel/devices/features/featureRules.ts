import { CommonUtils } from '@orsel/foundation/utils/CommonUtils';
import type { Feature, FeatureCode, FeaturesProfile } from '../profiles/FeaturesProfile';
import type { VersionRange } from '../profiles/LocalizedFields';
import { profileVersionUtils } from '../profileVersionUtils';

/** What the rules look at. */
export interface DeviceWithFeatures {
  readonly featuresProfile?: FeaturesProfile | null;
  /** Of the firmware; empty when it is unknown. */
  readonly currentVersion: string;
}

type Version = string | null | undefined;

/** The first entry counts. */
const entryOf = ({ featuresProfile }: DeviceWithFeatures, code: FeatureCode) =>
  featuresProfile?.find(({ Code }) => Code === code);

/** Without ranges every version will do. */
export const isVersionInRanges = (version: string, ranges: readonly VersionRange[] = []) =>
  ranges.length === 0 ||
  ranges.some(({ MinVersion, MaxVersion }) =>
    profileVersionUtils.isShowWithVersion(version, MinVersion, MaxVersion),
  );

const supports = (entry: Feature | undefined, version: string) =>
  entry !== undefined && isVersionInRanges(version, entry.SupportVersions);

// Each kind of rule makes the test for one feature.

export const checkListed = (code: FeatureCode) => (device: DeviceWithFeatures) =>
  entryOf(device, code) !== undefined;

/** By the device's own firmware, also when its version is unknown. */
export const checkFirmware = (code: FeatureCode) => (device: DeviceWithFeatures) =>
  supports(entryOf(device, code), device.currentVersion);

export const checkKnownFirmware = (code: FeatureCode) => (device: DeviceWithFeatures) =>
  device.currentVersion !== '' && supports(entryOf(device, code), device.currentVersion);

/** By the version that the caller gives; without one the answer is no. */
export const checkGivenVersion =
  (code: FeatureCode) => (device: DeviceWithFeatures, version?: Version) =>
    !!version && supports(entryOf(device, code), version);

/** The same, but a feature without ranges needs no version. */
export const checkOptionalVersion =
  (code: FeatureCode) => (device: DeviceWithFeatures, version?: Version) =>
    supports(entryOf(device, code), CommonUtils.isEmpty(version) ? '' : version);

/** From the `MinVersion` of the entry on; of several entries the last one counts. */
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

/** Whatever else the entry says. */
export const readEntry =
  <Answer>(code: FeatureCode, read: (entry: Feature | undefined, firmware: string) => Answer) =>
  (device: DeviceWithFeatures) =>
    read(entryOf(device, code), device.currentVersion);
