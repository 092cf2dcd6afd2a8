import { concatFields, u16 } from '../fields';
import type { Lock } from '../Lock';
import { LockError } from '../LockError';

/**
 * What the lock does for each command. The payload that a function gives goes back under the next
 * number; without one the lock says nothing. It refuses by throwing a `LockRefusal`.
 */
export type LockCommands = Readonly<
  Record<number, ((lock: Lock, payload: Buffer) => Buffer | undefined) | undefined>
>;

/** An answer begins with a result code. */
export const lockSuccess = (...fields: (number | Uint8Array)[]) => concatFields(u16(0), ...fields);

/** A command that is not laid out as agreed is a mistake in the app. */
export function expectLength(payload: Buffer, length: number) {
  if (payload.length !== length) {
    throw new Error(`${payload.length} bytes in place of ${length}`);
  }
}

export function requireFound<T>(thing: T | undefined, reason: LockError['reason']): T {
  if (thing === undefined) {
    throw new LockError(reason);
  }
  return thing;
}
