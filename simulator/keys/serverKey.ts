import { perWorld } from '../world/perWorld';
import type { World } from '../world/World';
import { newKeyPair, sign } from './cipher';

/** The platform's key pair. Phones and locks know the public key. */
export const serverKey = perWorld(newKeyPair);

export const signAsServer = (world: World, text: string) =>
  sign(Buffer.from(text, 'utf8'), serverKey(world));
