import { randomBytes } from 'node:crypto';
import { encodeName } from './fields';

/** Flags of a user or a key. */
export const flags = { admin: 1, timered: 2, forbidden: 4, notUploaded: 8, loss: 8 };

/** How people may open a lock; phones and backup phones have the next bits. */
export const unlockModes = { password: 1, finger: 2, card: 4 };

export interface LockUser {
  readonly id: number;
  role: number;
  flags: number;
  /** GBK, 16 bytes. */
  name: Buffer;
  password?: string;
}

export interface LockKey {
  /** 16 hex digits, of which the first four tell the kind of key. */
  readonly id: string;
  flags: number;
  name: Buffer;
  userId: number;
  rssi: number;
}

/** What the ids of the kinds of key begin with. */
export const keyIdPrefixes = {
  fob: '010F',
  wallet: '1105',
  ic: '2100',
  vCard: '7135',
  finger: 'F0F0',
  iPhone: '060F',
  androidPhone: '030F',
};

export const newKeyId = (kind: keyof typeof keyIdPrefixes) =>
  keyIdPrefixes[kind] + randomBytes(6).toString('hex').toUpperCase();

/** A suspended user or key opens nothing. */
export const isSuspended = (one: LockUser | LockKey | undefined) =>
  !one || (one.flags & flags.forbidden) !== 0;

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

export const createLockKey = (
  kind: keyof typeof keyIdPrefixes,
  name: string,
  owner: number,
): LockKey => ({
  id: newKeyId(kind),
  flags: 0,
  name: encodeName(name),
  userId: owner,
  rssi: 0,
});
