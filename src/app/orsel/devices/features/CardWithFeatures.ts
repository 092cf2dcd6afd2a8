import type { DeviceWithFeatures } from './featureRules';
import { cachedFeatureMethods, featureFields, featureMethods } from './featureTests';

type Test = (device: DeviceWithFeatures, ...given: never[]) => unknown;

type Fields<Table extends Record<string, Test>> = {
  readonly [Name in keyof Table]: ReturnType<Table[Name]>;
};
type Methods<Table extends Record<string, Test>> = {
  readonly [Name in keyof Table]: Table[Name] extends (
    device: DeviceWithFeatures,
    ...given: infer Given
  ) => infer Answer
    ? (...given: Given) => Answer
    : never;
};

type FeatureAnswers = Fields<typeof featureFields> &
  Methods<typeof cachedFeatureMethods> &
  Methods<typeof featureMethods>;

class FeatureBase {}

/** What a device has answered, by the name of the test. */
const cachedResults = new WeakMap<object, Map<string, unknown>>();

function getCachedResult(device: DeviceWithFeatures, name: string, test: () => unknown) {
  const known = cachedResults.get(device) ?? new Map<string, unknown>();
  cachedResults.set(device, known);
  if (known.get(name) === undefined) {
    known.set(name, test());
  }
  return known.get(name);
}

const define = (name: string, property: PropertyDescriptor & ThisType<DeviceWithFeatures>) =>
  Object.defineProperty(FeatureBase.prototype, name, property);

for (const [name, test] of Object.entries(featureFields)) {
  define(name, {
    get() {
      return getCachedResult(this, name, () => test(this));
    },
  });
}
for (const [name, test] of Object.entries<Test>(cachedFeatureMethods)) {
  define(name, {
    value(...given: never[]) {
      return getCachedResult(this, name, () => test(this, ...given));
    },
  });
}
for (const [name, test] of Object.entries<Test>(featureMethods)) {
  define(name, {
    value(...given: never[]) {
      return test(this, ...given);
    },
  });
}

/** Base of the device cards: answers what the device can do, by the tables in featureTests. */
export const CardWithFeatures = FeatureBase as new () => FeatureAnswers;
