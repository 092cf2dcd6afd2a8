import type { Lock } from '../devices/lock/Lock';
import { scanner } from '../phone/Scanner';
import type { GetQrText } from '../phone/wrongQrCodes';

/** Shows a QR code on the lock's screen. With the prefix "The new", the scanner lists "The new J2R lock". */
export function showQrCode({ world, model }: Lock, titlePrefix: string, getQrText: GetQrText) {
  scanner(world).addCode(`${titlePrefix} ${model} lock`, getQrText);
  const title = `The ${model} lock shows a QR code`;
  world.events.add({ kind: 'world', title });
}
