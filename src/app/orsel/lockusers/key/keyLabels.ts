import type { IconName } from '@components/Icon';
import type { LockUserKey } from '@orsel/cloud/api/responses/locks';
import type { CardDeviceInfoModel } from '@orsel/devices/CardDeviceInfoModel';
import { type StringKey, strings } from '@orsel/i18n/strings';

interface UntranslatedLabel {
  readonly icon: IconName;
  readonly titleKey: StringKey;
}

const phone: UntranslatedLabel = { icon: 'cellphone', titleKey: 'lockUserDetailPage.phoneTitle1' };
const wearable: UntranslatedLabel = {
  icon: 'watchVariant',
  titleKey: 'lockUserDetailPage.smartWearTitle',
};
const icCard: UntranslatedLabel = {
  icon: 'smartCardOutline',
  titleKey: 'lockUserDetailPage.standardICCardTitle',
};

/** Keyed by the first two digits of the card's serial number. */
const labelsByCardType: Readonly<Record<string, UntranslatedLabel | undefined>> = {
  // A key fob, not a wearable
  '01': { icon: 'badgeAccountOutline', titleKey: 'lockUserDetailPage.wearKeyTitle' },
  11: { icon: 'walletOutline', titleKey: 'lockUserDetailPage.huaweiWalletKeyTitle' },
  21: icCard,
  71: { icon: 'cardAccountDetailsOutline', titleKey: 'lockUserDetailPage.gmVcardTitle' },
};

export interface KeyTypeLabel {
  readonly icon: IconName;
  readonly title: string;
}

const toLabel = ({ icon, titleKey }: UntranslatedLabel): KeyTypeLabel => ({
  icon,
  title: strings(titleKey),
});

export const phoneLabel = () => toLabel(phone);

/** Undefined if the app doesn't know the card type. */
export function cardLabel({ sn }: LockUserKey, { supportWearKey }: CardDeviceInfoModel) {
  const label = labelsByCardType[sn.slice(0, 2)];
  // Locks that support wearables store them as IC cards, so the app shows all their IC cards as wearables.
  return label && toLabel(label === icCard && supportWearKey ? wearable : label);
}

export const keyName = ({ displayName, producer = '' }: LockUserKey) => displayName || producer;
