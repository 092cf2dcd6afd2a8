import type { Lock } from '../devices/lock/Lock';
import { scanner } from '../phone/Scanner';
import type { GetQrText } from '../phone/unrelatedQrCodes';

/**
 * Shows a QR code on the lock's screen, which the phone's scanner can read. `label` precedes the lock's model
 * in the scanner's list, for example "The new".
 */
export function showQrCode({ world, model }: Lock, label: string, getQrText: GetQrText) {
  scanner(world).addCode(`${label} ${model} lock`, getQrText);
  const title = `The ${model} lock shows a code for the scanner`;
  world.events.add({ kind: 'world', title });
}
