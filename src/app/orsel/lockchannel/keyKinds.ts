import { locks } from '@orsel/foundation/constants/locks';
import { PeripheralBleConstant as ble } from './PeripheralBleConstant';

interface KeyKind {
  /** Begins the request that adds a key. A password is set in another way. */
  readonly start?: number;
  /** Names the keys of this and like kinds in the request for a user's keys. */
  readonly listClass?: number;
  /** Of a new key; that of another's phone shows when the lock has seen it. */
  readonly keyType: number;
  /** What the ids of such keys begin with. */
  readonly ids: readonly string[];
}

const FINGERS = 2;
const PHONES = 3;
const CARDS = 4;

const phone = { listClass: PHONES, keyType: locks.LOCK_KEY_TYPE_IOS_PHONE, ids: ['060F', '030F'] };

export const keyKinds = {
  [ble.SELECT_AUTH_SELF_PHONE]: { start: 1, ...phone },
  [ble.SELECT_AUTH_PHONE]: { start: 3, ...phone },
  [ble.SELECT_AUTH_FINGER]: {
    start: 2,
    listClass: FINGERS,
    keyType: locks.LOCK_KEY_TYPE_FINGER,
    ids: ['F0F0'],
  },
  /** A key fob. */
  [ble.SELECT_AUTH_CARD]: {
    start: 0,
    listClass: CARDS,
    keyType: locks.LOCK_KEY_TYPE_CARD,
    ids: ['010F'],
  },
  /** A door key in the phone maker's wallet. */
  [ble.SELECT_HUAWEI_PAY]: {
    start: 6,
    listClass: CARDS,
    keyType: locks.LOCK_KEY_TYPE_HUAWEI,
    ids: ['1105'],
  },
  [ble.SELECT_IC_CARD]: {
    start: 7,
    listClass: CARDS,
    keyType: locks.LOCK_KEY_TYPE_IC,
    ids: ['2100'],
  },
  [ble.SELECT_AUTH_PWD]: { keyType: locks.LOCK_KEY_TYPE_PWD, ids: [] },
  [ble.SELECT_V_CARD]: {
    start: 8,
    listClass: CARDS,
    keyType: locks.LOCK_KEY_TYPE_V,
    ids: ['7135'],
  },
} as const satisfies Record<number, KeyKind>;

/** One of the SELECT_… numbers. */
export type SelectedKeyKind = keyof typeof keyKinds;

declare module '@orsel/foundation/events/EventPayloads' {
  interface EventPayloads {
    /** The lock may have a new key of this kind: the screen on which it is added has closed. */
    onAddKeySuccess: SelectedKeyKind;
  }
}

const kindOf = (keyId: string) => {
  const kinds: readonly KeyKind[] = Object.values(keyKinds);
  return kinds.find(({ ids }) => ids.includes(keyId.slice(0, 4)));
};

/** The LOCK_KEY_TYPE_… that the id of a key tells. */
export function keyTypeOf(keyId: string): number {
  return keyId.startsWith('030F')
    ? locks.LOCK_KEY_TYPE_ANDROID_PHONE
    : (kindOf(keyId)?.keyType ?? locks.LOCK_KEY_TYPE_PWD);
}

/** By which the lock lists it. What the app doesn't know comes with the cards. */
export const listClassOf = (keyId: string): number => kindOf(keyId)?.listClass ?? CARDS;
