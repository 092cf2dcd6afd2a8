import { createHash } from 'node:crypto';
import { settings } from '@orsel/foundation/settings';
import { lockEntry, sanitizerEntries } from './catalogueEntries';
import { lockFeatures } from './lockFeatures';
import { lockModels } from './lockModels';
import { lockScreens } from './lockScreens';
import { sanitizerFeatures } from './sanitizerFeatures';
import { sanitizerScreens } from './sanitizerScreens';
import { picture } from './urls';

const models = [
  ...lockModels.map((lock, index) => ({
    entry: lockEntry(lock, index),
    features: lockFeatures(lock),
    screens: lockScreens(lock),
  })),
  ...sanitizerEntries.map((entry) => ({
    entry,
    features: sanitizerFeatures,
    screens: sanitizerScreens,
  })),
];

/** The device models that the app can add. */
export const catalogue = models.map(({ entry }) => entry);

const catalogueUrl = `${settings.publicStorageUrl}/appProfile/devices.txt`;
const toDeviceProfileUrl = (featuresProfileUrl: string) =>
  featuresProfileUrl.replace(/_[^/]+$/, '_DeviceProfile.txt');

/** The JSON documents in the public storage, by URL. */
export const documents: ReadonlyMap<string, unknown> = new Map<string, unknown>([
  [catalogueUrl, catalogue],
  ...models.flatMap(({ entry, features, screens }): [string, unknown][] => [
    [toDeviceProfileUrl(entry.FeaturesProfile), entry],
    [entry.FeaturesProfile, features],
    [entry.UIProfile, screens],
  ]),
]);

/**
 * Returns a hash, which takes the place of the document's update time. When the hash changes, phones download
 * the document again.
 */
const hashDocument = (document: unknown) =>
  createHash('md5').update(JSON.stringify(document)).digest().readUIntBE(0, 6);

/** Returns the URLs and the hash of a model's documents, as in the cloud's device list. */
export function profilesOf(model: string) {
  const documentsOfModel = models.find(({ entry }) => entry.DeviceModel === model);
  if (!documentsOfModel) {
    throw new Error(`The catalogue has no model "${model}"`);
  }
  const { FeaturesProfile, UIProfile } = documentsOfModel.entry;
  return {
    deviceProfileUrl: toDeviceProfileUrl(FeaturesProfile),
    featuresProfileUrl: FeaturesProfile,
    uiProfileUrl: UIProfile,
    profileUTime: hashDocument(documentsOfModel),
  };
}

export const appInfo = {
  totalDeviceProfileUrl: catalogueUrl,
  utime: hashDocument(catalogue),
  appPhotoUrl: picture('product-photo'),
};

export const productGuides = catalogue.map(({ ProductName, ProductManualURL }) => ({
  guideTitle: ProductName,
  guideUrl: ProductManualURL,
}));
