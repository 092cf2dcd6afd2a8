import { OrselAPI } from '@orsel/cloud/api/OrselAPI';
import type { LockCert } from '@orsel/cloud/api/responses/locks';
import { currentUserSettings } from '@orsel/foundation/storage/currentUserSettings';
import { PeripheralBleService } from '@orsel/lockchannel/PeripheralBleService';

// Newer locks have a key pair, and take remote commands only when they are enciphered for it.

interface CertifiedLock {
  readonly lockSn: string;
  /** These two for locks of the general architecture only. */
  readonly deviceId?: string;
  readonly devId?: string;
}

/** Fails for a key that the lock's maker and the platform have not both signed. */
export async function getLockCert({ lockSn, deviceId, devId }: CertifiedLock): Promise<LockCert> {
  const { data } = await OrselAPI.GET_LOCK_CERT({ lockSn, deviceId, devId });
  const { devCaCert, vkmCaCert, vkmSign, serverSign, pubKey } = data;
  const certificate = { devCaCert, vkmCaCert, vkmSign, serverSign, pubKey };
  return { ...data, pubKey: await PeripheralBleService.getInstance().verifyLockCert(certificate) };
}

async function getLockPubKey(lock: CertifiedLock): Promise<string> {
  const settings = currentUserSettings();
  const known = await settings.getLockPubkey(lock.lockSn);
  if (known) {
    return known;
  }
  const { pubKey } = await getLockCert(lock);
  settings.setLockPubkey(lock.lockSn, pubKey);
  return pubKey;
}

/** A command that only the lock can read, as Base64. */
export async function encryptVkmCommand(lockSn: string, json: string): Promise<string> {
  const channel = PeripheralBleService.getInstance();
  const pubKey = await getLockPubKey({ lockSn });
  return channel.encryptWithLockPubKey(pubKey, await channel.base64GBKEncode(json));
}
