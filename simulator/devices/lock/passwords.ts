import { createCipheriv, createDecipheriv, randomBytes } from 'node:crypto';
import { perWorld } from '../../world/perWorld';

/** Encrypts passwords between the phone's native module and the locks. The app never sees this key. */
const passwordKey = perWorld(() => randomBytes(16));

export function encryptPassword(world: Parameters<typeof passwordKey>[0], password: string) {
  const cipher = createCipheriv('aes-128-ecb', passwordKey(world), null);
  return Buffer.concat([cipher.update(password, 'utf8'), cipher.final()]);
}

export function decryptPassword(world: Parameters<typeof passwordKey>[0], bytes: Uint8Array) {
  const cipher = createDecipheriv('aes-128-ecb', passwordKey(world), null);
  return Buffer.concat([cipher.update(bytes), cipher.final()]).toString('utf8');
}
