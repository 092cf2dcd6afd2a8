import type { IconName } from '@components/Icon';
import type { CardKeyKind } from '@orsel/devices/profiles/UIProfile';
import type { SelectedKeyKind } from '@orsel/lockchannel/keyKinds';
import { PeripheralBleConstant as ble } from '@orsel/lockchannel/PeripheralBleConstant';

interface AddableKeyType {
  readonly authType: SelectedKeyKind;
  readonly name: string;
  readonly icon: IconName;
}

export const addableCardTypes: Readonly<Record<CardKeyKind['Category'], AddableKeyType>> = {
  HuaWeiWallet: { authType: ble.SELECT_HUAWEI_PAY, name: '华为钱包门钥匙', icon: 'walletOutline' },
  ICCard: { authType: ble.SELECT_IC_CARD, name: '标准 IC 卡', icon: 'smartCardOutline' },
  CPUCard: { authType: ble.SELECT_AUTH_CARD, name: '卡扣钥匙', icon: 'badgeAccountOutline' },
  VCard: { authType: ble.SELECT_V_CARD, name: '国密 V 卡', icon: 'cardAccountDetailsOutline' },
  // Locks store wearables as IC cards.
  SmartWear: { authType: ble.SELECT_IC_CARD, name: '穿戴设备', icon: 'watchVariant' },
};

export const addableKeyTypes: readonly AddableKeyType[] = [
  { authType: ble.SELECT_AUTH_PWD, name: '密码', icon: 'dialpad' },
  { authType: ble.SELECT_AUTH_FINGER, name: '指纹', icon: 'fingerprint' },
  ...Object.values(addableCardTypes),
];
