import { randomBytes } from 'node:crypto';
import { orselLockCalls } from '@orsel/cloud/api/orselLockCalls';
import { encrypt } from '../../keys/cipher';
import { issueLockCertificate } from '../../keys/lockCertificate';
import { lockKey } from '../../keys/lockKeys';
import { createX509Certificate } from '../../keys/x509Certificate';
import { perWorld } from '../../world/perWorld';
import type { World } from '../../world/World';
import { handleCalls } from '../CallHandlers';
import { requireDeviceBySerial } from '../requireDeviceBySerial';

/** The keys that encrypt files for locks, by the lock's serial. */
const fileKeys = perWorld(() => new Map<string, Buffer>());

function encryptFileKey(world: World, lockSn: string, publicKey: string): string {
  const fileKey = fileKeys(world).get(lockSn) ?? randomBytes(16);
  fileKeys(world).set(lockSn, fileKey);
  return encrypt(fileKey, publicKey);
}

export const lockCertificates = handleCalls(orselLockCalls, {
  GET_LOCK_CERT(request) {
    const { world, account, fields } = request;
    const { lockSn } = fields;
    requireDeviceBySerial(request, lockSn);
    const { publicKey } = lockKey(world, lockSn);
    return {
      ...issueLockCertificate(world, publicKey, createX509Certificate(world, lockSn)),
      // The same file key, encrypted for the user and for the lock.
      userEncFileAesKey: encryptFileKey(world, lockSn, account.userKey?.publicKey ?? ''),
      lockEncFileAesKey: encryptFileKey(world, lockSn, publicKey),
    };
  },
});
