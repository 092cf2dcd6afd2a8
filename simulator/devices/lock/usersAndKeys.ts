import { randomBytes } from 'node:crypto';
import { encodeName } from './fields';

/**
 * Bits in the `flags` of users and keys. Simulated locks only use `admin` and `forbidden`. Bit 3 is
 * `notUploaded` for users and `loss` for keys.
 */
export const flagBits = { admin: 1, timered: 2, forbidden: 4, notUploaded: 8, loss: 8 };

/** Bits in `unlockModes` of a lock. The next two bits are for phones and backup phones. */
export const unlockModeBits = { password: 1, finger: 2, card: 4 };

export interface LockUser {
  readonly id: number;
  role: number;
  flags: number;
  /** GBK, 16 bytes. */
  name: Buffer;
  password?: string;
}

export interface LockKey {
  /** 16 hex digits. The first four are the key type. */
  readonly id: string;
  flags: number;
  name: Buffer;
  userId: number;
  /** Signal strength of a phone. */
  rssi: number;
}

/** The first four digits of key IDs, by key type. */
export const keyIdPrefixes = {
  fob: '010F',
  wallet: '1105',
  ic: '2100',
  vCard: '7135', // a card with Chinese national encryption, "GM V Card" in the app
  finger: 'F0F0',
  iPhone: '060F',
  androidPhone: '030F',
};

export const newKeyId = (kind: keyof typeof keyIdPrefixes) =>
  keyIdPrefixes[kind] + randomBytes(6).toString('hex').toUpperCase();

/** Also true for a missing user. */
export const isDisabled = (one: LockUser | LockKey | undefined) =>
  !one || (one.flags & flagBits.forbidden) !== 0;

export const isFinger = ({ id }: LockKey) => id.startsWith(keyIdPrefixes.finger);

export const isPhone = ({ id }: LockKey) =>
  id.startsWith(keyIdPrefixes.iPhone) || id.startsWith(keyIdPrefixes.androidPhone);

export const createLockUser = (id: number, name: string, password?: string): LockUser => ({
  id,
  role: 0,
  flags: 0,
  name: encodeName(name),
  password,
});

export const createLockKey = (id: string, name: string, userId: number): LockKey => ({
  id,
  flags: 0,
  name: encodeName(name),
  userId,
  rssi: 0,
});
