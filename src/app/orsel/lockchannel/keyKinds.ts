import { locks } from '@orsel/foundation/constants/locks';
import { PeripheralBleConstant as ble } from './PeripheralBleConstant';

interface KeyKind {
  /** First byte of the command that adds a key. Passwords are set by another command. */
  readonly addCode?: number;
  /** Key class in the command that lists a user's keys. */
  readonly listClass?: number;
  /** LOCK_KEY_TYPE_… of a new key. `keyTypeOf` distinguishes Android phones from iPhones. */
  readonly keyType: number;
  /** First four digits of the key IDs. */
  readonly idPrefixes: readonly string[];
}

const FINGERS = 2;
const PHONES = 3;
const CARDS = 4;

const phone = {
  listClass: PHONES,
  keyType: locks.LOCK_KEY_TYPE_IOS_PHONE,
  idPrefixes: ['060F', '030F'],
};

export const keyKinds = {
  [ble.SELECT_AUTH_SELF_PHONE]: { addCode: 1, ...phone },
  [ble.SELECT_AUTH_PHONE]: { addCode: 3, ...phone },
  [ble.SELECT_AUTH_FINGER]: {
    addCode: 2,
    listClass: FINGERS,
    keyType: locks.LOCK_KEY_TYPE_FINGER,
    idPrefixes: ['F0F0'],
  },
  /** Key fob */
  [ble.SELECT_AUTH_CARD]: {
    addCode: 0,
    listClass: CARDS,
    keyType: locks.LOCK_KEY_TYPE_CARD,
    idPrefixes: ['010F'],
  },
  /** Door key in the wallet app of the phone's manufacturer */
  [ble.SELECT_HUAWEI_PAY]: {
    addCode: 6,
    listClass: CARDS,
    keyType: locks.LOCK_KEY_TYPE_HUAWEI,
    idPrefixes: ['1105'],
  },
  [ble.SELECT_IC_CARD]: {
    addCode: 7,
    listClass: CARDS,
    keyType: locks.LOCK_KEY_TYPE_IC,
    idPrefixes: ['2100'],
  },
  [ble.SELECT_AUTH_PWD]: { keyType: locks.LOCK_KEY_TYPE_PWD, idPrefixes: [] },
  /** Smart card with Chinese standard encryption */
  [ble.SELECT_V_CARD]: {
    addCode: 8,
    listClass: CARDS,
    keyType: locks.LOCK_KEY_TYPE_V,
    idPrefixes: ['7135'],
  },
} as const satisfies Record<number, KeyKind>;

/** One of the SELECT_… constants. */
export type SelectedKeyKind = keyof typeof keyKinds;

declare module '@orsel/foundation/events/EventPayloads' {
  interface EventPayloads {
    /** Emitted when the screen for adding a key closes, even if no key was added. */
    onAddKeySuccess: SelectedKeyKind;
  }
}

const findKind = (keyId: string) => {
  const kinds: readonly KeyKind[] = Object.values(keyKinds);
  return kinds.find(({ idPrefixes }) => idPrefixes.includes(keyId.slice(0, 4)));
};

/** Returns the LOCK_KEY_TYPE_… that a key ID stands for. */
export function keyTypeOf(keyId: string): number {
  return keyId.startsWith('030F')
    ? locks.LOCK_KEY_TYPE_ANDROID_PHONE
    : (findKind(keyId)?.keyType ?? locks.LOCK_KEY_TYPE_PWD);
}

/** Returns the `listClass` of a key. Unknown keys are listed with the cards. */
export const listClassOf = (keyId: string): number => findKind(keyId)?.listClass ?? CARDS;
