/*
 * Builds a base class whose members come from three tables of checks instead of written methods.
 * Loading the module runs three loops, which put each table's names on the prototype as getters or
 * methods that call the check with the card itself as the device. The getters and the cached
 * methods share one store of results, while the remaining methods run their check on each call.
 */
import { cachedFeatureMethods, featureFields, featureMethods } from './featureChecks';
import type { DeviceWithFeatures } from './featureRules';

/**
 * `never[]` lets checks with any kind of extra parameters fit this type.
 */
type Check = (device: DeviceWithFeatures, ...args: never[]) => unknown;

type Fields<Table extends Record<string, Check>> = {
  readonly [Name in keyof Table]: ReturnType<Table[Name]>;
};
type Methods<Table extends Record<string, Check>> = {
  /**
   * Drops the leading device parameter, so callers pass only what follows it, such as a version.
   */
  readonly [Name in keyof Table]: Table[Name] extends (
    device: DeviceWithFeatures,
    ...args: infer Args
  ) => infer Result
    ? (...args: Args) => Result
    : never;
};

type FeatureMembers = Fields<typeof featureFields> &
  Methods<typeof cachedFeatureMethods> &
  Methods<typeof featureMethods>;

class FeatureBase {}

/** Results of the feature checks, by device and name. */
const cachedResults = new WeakMap<object, Map<string, unknown>>();

function getCachedResult(device: DeviceWithFeatures, name: string, check: () => unknown) {
  const results = cachedResults.get(device) ?? new Map<string, unknown>();
  cachedResults.set(device, results);
  // The key is the name alone, without arguments, profile or version. `false` is kept like other
  // results, but undefined counts as missing and runs the check again.
  if (results.get(name) === undefined) {
    results.set(name, check());
  }
  return results.get(name);
}

const defineMember = (name: string, property: PropertyDescriptor & ThisType<DeviceWithFeatures>) =>
  Object.defineProperty(FeatureBase.prototype, name, property);

for (const [name, check] of Object.entries(featureFields)) {
  defineMember(name, {
    // Must not become an arrow function: `this` has to be the card that is being read.
    get() {
      return getCachedResult(this, name, () => check(this));
    },
  });
}
// These methods always return the result of the first call, even if the arguments change.
for (const [name, check] of Object.entries<Check>(cachedFeatureMethods)) {
  defineMember(name, {
    value(...args: never[]) {
      return getCachedResult(this, name, () => check(this, ...args));
    },
  });
}
for (const [name, check] of Object.entries<Check>(featureMethods)) {
  defineMember(name, {
    value(...args: never[]) {
      return check(this, ...args);
    },
  });
}

/** Base class of the device cards. The tables of feature checks define its members. */
export const CardWithFeatures = FeatureBase as new () => FeatureMembers;
