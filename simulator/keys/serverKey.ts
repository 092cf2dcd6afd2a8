import { perWorld } from '../world/perWorld';
import { newKeyPair, sign } from './cipher';

/** The platform's own key pair. Phones and locks know the public half. */
export const serverKey = perWorld(newKeyPair);

/** The platform's signature of a text, as phones check it. */
export const serverSign = (world: Parameters<typeof serverKey>[0], text: string) =>
  sign(Buffer.from(text, 'utf8'), serverKey(world));
