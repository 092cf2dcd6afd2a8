import { concatFields, u16 } from '../../lock/fields';
import { encodeFrame } from '../frames';
import type { Sanitizer } from '../Sanitizer';
import type { SanitizerLink } from '../SanitizerLink';

/**
 * What a sanitizer does for each command. What a function gives goes back under the command's number
 * with the highest bit set.
 */
export type SanitizerCommands = Readonly<
  Record<
    number,
    ((sanitizer: Sanitizer, content: Buffer, link: SanitizerLink) => Buffer) | undefined
  >
>;

/** An answer begins with a return code. */
export const sanitizerSuccess = (...fields: (number | Uint8Array)[]) =>
  concatFields(u16(0), ...fields);

/** For what takes its time: a further answer to the same command. */
export function sendLater(
  { world }: Sanitizer,
  link: SanitizerLink,
  [command, milliseconds]: readonly [number, number],
  answer: () => Buffer,
) {
  world.clock.schedule(milliseconds, () => link.send(encodeFrame(command | 0x80, answer())));
}

export function u32(value: number): Buffer {
  const field = Buffer.alloc(4);
  field.writeUInt32LE(value);
  return field;
}

/** Filled up with zeros. */
export const encodeTextField = (text: string, length: number) =>
  Buffer.concat([Buffer.from(text), Buffer.alloc(length)]).subarray(0, length);

export const decodeTextField = (field: Buffer) => field.toString('utf8').replace(/\0.*$/s, '');
