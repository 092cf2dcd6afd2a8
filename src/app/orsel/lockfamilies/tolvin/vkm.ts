import { OrselAPI } from '@orsel/cloud/api/OrselAPI';
import type { LockCert } from '@orsel/cloud/api/responses/locks';
import { currentUserSettings } from '@orsel/foundation/storage/currentUserSettings';
import { PeripheralBleService } from '@orsel/lockchannel/PeripheralBleService';

interface CertifiedLock {
  readonly lockSn: string;
  // Both IDs are only set for General locks, which also use `getLockCert`.
  readonly deviceId?: string;
  readonly devId?: string;
}

/** Throws unless both the manufacturer and the platform have signed the lock's public key. */
export async function getLockCert({ lockSn, deviceId, devId }: CertifiedLock): Promise<LockCert> {
  const { data } = await OrselAPI.GET_LOCK_CERT({ lockSn, deviceId, devId });
  const { devCaCert, vkmCaCert, vkmSign, serverSign, pubKey } = data;
  const certificate = { devCaCert, vkmCaCert, vkmSign, serverSign, pubKey };
  return { ...data, pubKey: await PeripheralBleService.getInstance().verifyLockCert(certificate) };
}

async function getLockPubKey(lock: CertifiedLock): Promise<string> {
  const settings = currentUserSettings();
  const stored = await settings.getLockPubkey(lock.lockSn);
  if (stored) {
    return stored;
  }
  const { pubKey } = await getLockCert(lock);
  settings.setLockPubkey(lock.lockSn, pubKey);
  return pubKey;
}

/** Encrypts a command for the lock. Resolves to Base64. */
export async function encryptVkmCommand(lockSn: string, json: string): Promise<string> {
  const bleService = PeripheralBleService.getInstance();
  const pubKey = await getLockPubKey({ lockSn });
  return bleService.encryptWithLockPubKey(pubKey, await bleService.base64GBKEncode(json));
}
