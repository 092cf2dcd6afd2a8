/*
 * Translates a device's features profile into the kinds of services it supports buying. Items
 * under 'SupportBuyServices' are matched by code against a fixed table, which supplies the numeric
 * type and a default title.
 */
import type { FeaturesProfile } from '@orsel/devices/profiles/FeaturesProfile';
import { getLocalizedField } from '@orsel/devices/profiles/getLocalizedField';
import { payment } from '@orsel/foundation/constants/payment';
import type { ServicesByKind } from './services';

const { VISUAL_INTERCOM, ROLLING_CLOUD_STORAGE } = payment.LOCK_SERVICE_TYPE;

export interface ServiceKind {
  readonly code: keyof ServicesByKind;
  readonly typeTitle: string;
  /** A `LOCK_SERVICE_TYPE`. */
  readonly type: number;
}

const kinds: readonly ServiceKind[] = [
  { code: 'BuyVisualIntercomService', typeTitle: '可视对讲服务', type: VISUAL_INTERCOM },
  { code: 'BuyRollingCloudStorageService', typeTitle: '云存储服务', type: ROLLING_CLOUD_STORAGE },
];

/** Returns the types of services that a device's profile lists. */
export function serviceKinds(profile: FeaturesProfile | null | undefined): readonly ServiceKind[] {
  const items = profile
    ?.filter(({ Code }) => Code === 'SupportBuyServices')
    .flatMap(({ Items = [] }) => Items);
  // A missing profile gives an empty list. Items with an unknown code are dropped, and the rest
  // keep the profile's order.
  return (items ?? []).flatMap((item) => {
    const kind = kinds.find(({ code }) => code === item.Code);
    // `||` makes an empty title fall back to the default too.
    return kind
      ? { ...kind, typeTitle: getLocalizedField(item, 'ServiceTypeTitle') || kind.typeTitle }
      : [];
  });
}
