import type { Lock } from '../devices/lock/Lock';
import { scanner } from '../phone/Scanner';
import type { GetQrText } from '../phone/unrelatedQrCodes';

/** The lock's screen shows a QR code, at which the person can point the phone's scanner. */
export function showQrCode({ world, model }: Lock, what: string, codeFor: GetQrText) {
  scanner(world).addCode(`${what} ${model} lock`, codeFor);
  const title = `The ${model} lock shows a code for the scanner`;
  world.events.add({ kind: 'world', title });
}
