import { joined, u16 } from '../fields';
import type { Lock } from '../Lock';
import { LockRefusal } from '../LockError';

/**
 * What the lock does for each command. The payload that a function gives goes back under the next
 * number; without one the lock says nothing. It refuses by throwing a `LockRefusal`.
 */
export type Commands = Readonly<
  Record<number, ((lock: Lock, payload: Buffer) => Buffer | undefined) | undefined>
>;

/** An answer begins with a result code. */
export const good = (...fields: (number | Uint8Array)[]) => joined(u16(0), ...fields);

/** A command that is not laid out as agreed is a mistake in the app. */
export function expectLength(payload: Buffer, length: number) {
  if (payload.length !== length) {
    throw new Error(`${payload.length} bytes in place of ${length}`);
  }
}

export function found<T>(thing: T | undefined, reason: LockRefusal['reason']): T {
  if (thing === undefined) {
    throw new LockRefusal(reason);
  }
  return thing;
}
