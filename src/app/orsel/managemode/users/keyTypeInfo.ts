import type { IconName } from '@components/Icon';
import { managedLock } from '@orsel/lockchannel/BleMessageController';
import { keyKinds } from '@orsel/lockchannel/keyKinds';
import { PeripheralBleConstant as ble } from '@orsel/lockchannel/PeripheralBleConstant';
import type { LockKeyRecord } from '@orsel/lockchannel/records/LockKeyRecord';
import type { LockUserRecord } from '@orsel/lockchannel/records/LockUserRecord';
import { tolvinLocks } from '@orsel/lockfamilies/LocalManagerController';
import { newCards } from '../addableKeyTypes';
import type { KeyClass } from '../routes';

interface KeyLook {
  readonly name: string;
  readonly icon?: IconName;
}

interface KeyClassLook extends KeyLook {
  readonly icon: IconName;
  /** By which the lock is asked for such keys. */
  readonly listClass: number;
  /** Where a user's record has their number. */
  readonly count: keyof Pick<LockUserRecord, 'fingerCount' | 'phoneCount' | 'cardCount'>;
}

export const keyClasses: Readonly<Record<KeyClass, KeyClassLook>> = {
  finger: {
    name: '指纹',
    icon: 'fingerprint',
    listClass: keyKinds[ble.SELECT_AUTH_FINGER].listClass,
    count: 'fingerCount',
  },
  phone: {
    name: '手机',
    icon: 'cellphone',
    listClass: keyKinds[ble.SELECT_AUTH_PHONE].listClass,
    count: 'phoneCount',
  },
  card: {
    name: '门卡',
    icon: 'smartCardOutline',
    listClass: keyKinds[ble.SELECT_AUTH_CARD].listClass,
    count: 'cardCount',
  },
};

/** The kind of a card, by the beginning of its id. */
const cards: Readonly<Record<string, KeyLook | undefined>> = {
  '01': newCards.CPUCard,
  '11': newCards.HuaWeiWallet,
  '21': newCards.ICCard,
  '71': newCards.VCard,
};

/** What a stored key is called, and its sign. */
export function lookOfKey({ keyId }: Pick<LockKeyRecord, 'keyId'>, keyType: KeyClass): KeyLook {
  if (keyType !== 'card') {
    return keyClasses[keyType];
  }
  const look = cards[keyId.slice(0, 2)] ?? { name: '密码' };
  return look === newCards.ICCard && takesWatches() ? newCards.SmartWear : look;
}

const takesWatches = () => tolvinLocks().getDeviceSupportWearKey(managedLock().featuresProfile);
