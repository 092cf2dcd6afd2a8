import { createCipheriv, createDecipheriv, randomBytes } from 'node:crypto';
import { perWorld } from '../../world/perWorld';
import type { World } from '../../world/World';

/** Encrypts passwords between the phone's native module and the locks. The app never sees this key. */
const passwordKey = perWorld(() => randomBytes(16));

export function encryptPassword(world: World, password: string) {
  const cipher = createCipheriv('aes-128-ecb', passwordKey(world), null);
  return Buffer.concat([cipher.update(password, 'utf8'), cipher.final()]);
}

export function decryptPassword(world: World, bytes: Uint8Array) {
  const cipher = createDecipheriv('aes-128-ecb', passwordKey(world), null);
  return Buffer.concat([cipher.update(bytes), cipher.final()]).toString('utf8');
}
