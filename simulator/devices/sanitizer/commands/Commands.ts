import { joined, u16 } from '../../lock/fields';
import type { Sanitizer } from '../Sanitizer';
import type { SanitizerLink } from '../SanitizerLink';

/**
 * What a sanitizer does for each command. What a function gives goes back under the command's number
 * with the highest bit set.
 */
export type Commands = Readonly<
  Record<
    number,
    ((sanitizer: Sanitizer, content: Buffer, link: SanitizerLink) => Buffer) | undefined
  >
>;

/** An answer begins with a return code. */
export const good = (...fields: (number | Uint8Array)[]) => joined(u16(0), ...fields);
