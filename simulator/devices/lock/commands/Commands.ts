import { concatFields, u16 } from '../fields';
import type { Lock } from '../Lock';
import { LockError } from '../LockError';

/**
 * Command handlers by command code. The lock answers with the returned bytes and the next higher code, or not
 * at all if a handler returns undefined. Handlers throw a `LockError` to reject a command.
 */
export type LockCommands = Readonly<
  Record<number, ((lock: Lock, payload: Buffer) => Buffer | undefined) | undefined>
>;

/** An answer with result code 0, followed by `fields`. */
export const lockSuccess = (...fields: (number | Uint8Array)[]) => concatFields(u16(0), ...fields);

/** A wrong length is a bug in the app. */
export function expectLength(payload: Buffer, length: number) {
  if (payload.length !== length) {
    throw new Error(`${payload.length} bytes instead of ${length}`);
  }
}

export function requireFound<T>(value: T | undefined, reason: LockError['reason']): T {
  if (value === undefined) {
    throw new LockError(reason);
  }
  return value;
}
