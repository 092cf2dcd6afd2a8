import { perWorld } from '../world/perWorld';
import { newKeyPair, sign } from './cipher';

/** The platform's key pair. Phones and locks know the public key. */
export const serverKey = perWorld(newKeyPair);

export const serverSign = (world: Parameters<typeof serverKey>[0], text: string) =>
  sign(Buffer.from(text, 'utf8'), serverKey(world));
