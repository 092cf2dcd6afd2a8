import { keyTypeOf } from '../keyKinds';
import { hasBit } from '../protocol/fields';
import type { PayloadReader } from '../protocol/PayloadReader';

/** Flags of a key, stored as bits of one byte. */
export interface KeyFlags {
  admin: boolean;
  /** Only works at certain hours. Not used by the app, which sends it back unchanged. */
  timered: boolean;
  /** Suspended. */
  forbidden: boolean;
  /** Lost. Not used by the app, which sends it back unchanged. */
  loss: boolean;
}

export const parseKeyFlags = (flags: number): KeyFlags => ({
  admin: hasBit(flags, 0),
  timered: hasBit(flags, 1),
  forbidden: hasBit(flags, 2),
  loss: hasBit(flags, 3),
});

/** A key that is being added to the lock. */
export interface NewKeyInfo extends KeyFlags {
  /**
   * The lock's serial number, because a new key has no ID yet. In a `KeyAddResult`, the ID of the new key.
   */
  lockSn: string | null;
  lockUserId: number;
  /** Not used by the app. */
  rssiBase: number;
  /** The flags as one byte. Only set in a `KeyAddResult`. */
  keyAuthFlag: number;
  /** One of LOCK_KEY_TYPE_…. */
  keyType: number;
  displayName: string;
  taskId?: number;
  retCode?: number;
}

/** Contains the new key on success. */
export type KeyAddResult = Partial<NewKeyInfo> & { taskId: number; retCode: number };

export function readKeyAddResult(message: PayloadReader): KeyAddResult {
  const result = { taskId: message.u16(), retCode: message.u8() };
  if (result.retCode !== 0) {
    return result;
  }
  const keyId = message.uid();
  const keyAuthFlag = message.u8();
  return {
    ...result,
    lockSn: keyId,
    keyType: keyTypeOf(keyId),
    keyAuthFlag,
    ...parseKeyFlags(keyAuthFlag),
    displayName: message.name(),
    lockUserId: message.u8(),
    rssiBase: message.u8(),
  };
}
