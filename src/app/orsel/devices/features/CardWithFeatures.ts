import type { DeviceWithFeatures } from './featureRules';
import { featureFields, featureMethods, keptFeatureMethods } from './featureTests';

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
  Methods<typeof keptFeatureMethods> &
  Methods<typeof featureMethods>;

class Answering {}

/** What a device has answered, by the name of the test. */
const answers = new WeakMap<object, Map<string, unknown>>();

function kept(device: DeviceWithFeatures, name: string, test: () => unknown) {
  const known = answers.get(device) ?? new Map<string, unknown>();
  answers.set(device, known);
  if (known.get(name) === undefined) {
    known.set(name, test());
  }
  return known.get(name);
}

const define = (name: string, property: PropertyDescriptor & ThisType<DeviceWithFeatures>) =>
  Object.defineProperty(Answering.prototype, name, property);

for (const [name, test] of Object.entries(featureFields)) {
  define(name, {
    get() {
      return kept(this, name, () => test(this));
    },
  });
}
for (const [name, test] of Object.entries<Test>(keptFeatureMethods)) {
  define(name, {
    value(...given: never[]) {
      return kept(this, name, () => test(this, ...given));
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
export const CardWithFeatures = Answering as new () => FeatureAnswers;
