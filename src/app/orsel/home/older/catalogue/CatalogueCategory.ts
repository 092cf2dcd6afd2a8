/*
 * Groups the flat catalogue by category and then, within each category, by brand. Both steps use
 * `groupBy`, whose map keeps the order in which the keys first occur.
 */
import type { Catalogue, DeviceProfile } from '@orsel/devices/profiles/DeviceProfile';
import { getLocalizedField } from '@orsel/devices/profiles/getLocalizedField';
import { strings } from '@orsel/i18n/strings';

/** A category of the catalogue. `devices` are its models. */
export interface CatalogueCategory {
  readonly category: string | undefined;
  readonly categoryName: string;
  readonly devices: Catalogue;
  readonly brands: ReadonlyMap<string, Catalogue>;
}

export function categoriesOf(catalogue: Catalogue): CatalogueCategory[] {
  const categories = groupBy(catalogue, ({ Category }) => Category);
  // The first device names the whole category. A group has at least one device, as `groupBy`
  // creates it for one.
  return [...categories].map(([category, devices]) => ({
    category,
    categoryName: (devices[0] && getLocalizedField(devices[0], 'CategoryName')) ?? '',
    devices,
    brands: groupBy(devices, brandOf),
  }));
}

/**
 * Devices without a brand name share one group under the title for other brands.
 */
const brandOf = (device: DeviceProfile): string =>
  (device.BrandName && getLocalizedField(device, 'BrandName')) ||
  strings('selectDevicePage.otherBrandTitle');

function groupBy<Key>(catalogue: Catalogue, keyOf: (device: DeviceProfile) => Key) {
  const groups = new Map<Key, DeviceProfile[]>();
  for (const device of catalogue) {
    const key = keyOf(device);
    groups.set(key, [...(groups.get(key) ?? []), device]);
  }
  return groups;
}
