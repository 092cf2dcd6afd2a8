import type { IconName } from '@components/Icon';
import type { LockUserKey } from '@orsel/cloud/api/responses/locks';
import type { CardDeviceInfoModel } from '@orsel/devices/CardDeviceInfoModel';
import { type StringKey, strings } from '@orsel/i18n/strings';

interface KeyKind {
  readonly icon: IconName;
  readonly titleKey: StringKey;
}

const phone: KeyKind = { icon: 'cellphone', titleKey: 'lockUserDetailPage.phoneTitle1' };
const wearable: KeyKind = { icon: 'watchVariant', titleKey: 'lockUserDetailPage.smartWearTitle' };
const icCard: KeyKind = {
  icon: 'smartCardOutline',
  titleKey: 'lockUserDetailPage.standardICCardTitle',
};

/** By the first two digits of the card's serial number. */
const cardKinds: Readonly<Record<string, KeyKind | undefined>> = {
  '01': { icon: 'badgeAccountOutline', titleKey: 'lockUserDetailPage.wearKeyTitle' },
  11: { icon: 'walletOutline', titleKey: 'lockUserDetailPage.huaweiWalletKeyTitle' },
  21: icCard,
  71: { icon: 'cardAccountDetailsOutline', titleKey: 'lockUserDetailPage.gmVcardTitle' },
};

export interface KeyTypeLabel {
  readonly icon: IconName;
  /** Name of the key type. */
  readonly title: string;
}

const toLabel = ({ icon, titleKey }: KeyKind): KeyTypeLabel => ({ icon, title: strings(titleKey) });

export const phoneLabel = () => toLabel(phone);

/** Undefined if the app doesn't know the card type. */
export function cardLabel({ sn }: LockUserKey, { supportWearKey }: CardDeviceInfoModel) {
  const kind = cardKinds[sn.slice(0, 2)];
  return kind && toLabel(kind === icCard && supportWearKey ? wearable : kind);
}

/** Phones without a name are shown by manufacturer. */
export const keyName = ({ displayName, producer = '' }: LockUserKey) => displayName || producer;
