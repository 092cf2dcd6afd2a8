import type { IconName } from '@components/Icon';
import { managedLock } from '@orsel/lockchannel/BleMessageController';
import { keyKinds } from '@orsel/lockchannel/keyKinds';
import { PeripheralBleConstant as ble } from '@orsel/lockchannel/PeripheralBleConstant';
import type { LockKeyRecord } from '@orsel/lockchannel/records/LockKeyRecord';
import type { LockUserRecord } from '@orsel/lockchannel/records/LockUserRecord';
import { tolvinLocks } from '@orsel/lockfamilies/LocalManagerController';
import { addableCardTypes } from '../addableKeyTypes';
import type { KeyType } from '../routes';

interface KeyLabel {
  readonly name: string;
  readonly icon?: IconName;
}

interface KeyTypeInfo extends KeyLabel {
  readonly icon: IconName;
  /** Code for these keys in the command that lists keys. */
  readonly listClass: number;
  readonly countField: keyof Pick<LockUserRecord, 'fingerCount' | 'phoneCount' | 'cardCount'>;
}

export const keyTypeInfo: Readonly<Record<KeyType, KeyTypeInfo>> = {
  finger: {
    name: '指纹',
    icon: 'fingerprint',
    listClass: keyKinds[ble.SELECT_AUTH_FINGER].listClass,
    countField: 'fingerCount',
  },
  phone: {
    name: '手机',
    icon: 'cellphone',
    listClass: keyKinds[ble.SELECT_AUTH_PHONE].listClass,
    countField: 'phoneCount',
  },
  card: {
    name: '门卡',
    icon: 'smartCardOutline',
    listClass: keyKinds[ble.SELECT_AUTH_CARD].listClass,
    countField: 'cardCount',
  },
};

/** Card types by the first two digits of the key ID. */
const cardTypes: Readonly<Record<string, KeyLabel | undefined>> = {
  '01': addableCardTypes.CPUCard,
  '11': addableCardTypes.HuaWeiWallet,
  '21': addableCardTypes.ICCard,
  '71': addableCardTypes.VCard,
};

export function keyLabel({ keyId }: Pick<LockKeyRecord, 'keyId'>, keyType: KeyType): KeyLabel {
  if (keyType !== 'card') {
    return keyTypeInfo[keyType];
  }
  // The lock lists keys of unknown types as cards. The app shows them as passwords.
  const label = cardTypes[keyId.slice(0, 2)] ?? { name: '密码' };
  // Locks store wearables as IC cards, so the app can't tell them apart.
  return label === addableCardTypes.ICCard && isSmartWearSupported()
    ? addableCardTypes.SmartWear
    : label;
}

const isSmartWearSupported = () =>
  tolvinLocks().getDeviceSupportWearKey(managedLock().featuresProfile);
