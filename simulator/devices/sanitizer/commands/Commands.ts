import { concatFields, u16 } from '../../lock/fields';
import { encodeFrame } from '../frames';
import type { Sanitizer } from '../Sanitizer';
import type { SanitizerLink } from '../SanitizerLink';

/**
 * Command handlers by command code. The sanitizer answers with the returned bytes. The code of the answer is
 * the command code plus 0x80.
 */
export type SanitizerCommands = Readonly<
  Record<
    number,
    ((sanitizer: Sanitizer, content: Buffer, link: SanitizerLink) => Buffer) | undefined
  >
>;

/** An answer with return code 0, followed by `fields`. */
export const sanitizerSuccess = (...fields: (number | Uint8Array)[]) =>
  concatFields(u16(0), ...fields);

/** Sends a further answer to the same command, such as the result of a Wi-Fi scan. */
export function sendLater(
  { world }: Sanitizer,
  link: SanitizerLink,
  [command, delayMs]: readonly [number, number],
  answer: () => Buffer,
) {
  world.clock.schedule(delayMs, () => link.send(encodeFrame(command | 0x80, answer())));
}

export function u32(value: number): Buffer {
  const field = Buffer.alloc(4);
  field.writeUInt32LE(value);
  return field;
}

/** Pads the text with zero bytes. */
export const encodeTextField = (text: string, length: number) =>
  Buffer.concat([Buffer.from(text), Buffer.alloc(length)]).subarray(0, length);

export const decodeTextField = (field: Buffer) => field.toString('utf8').replace(/\0.*$/s, '');
