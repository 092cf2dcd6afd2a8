import type { LockCertificate } from '@platform/native/PeripheralBleModule';
import { ServiceError } from '../ServiceError';
import { perWorld } from '../world/perWorld';
import type { World } from '../world/World';
import { newKeyPair, sign, verify } from './cipher';
import { serverKey, signAsServer } from './serverKey';

/** The manufacturer signs the keys of its locks. The platform signs the manufacturer's key. */
const makerKey = perWorld(newKeyPair);

const toBytes = (text: string) => Buffer.from(text, 'utf8');

/**
 * Signs a lock's public key (`pubKey`) and X.509 certificate (`devCaCert`). In the other names, VKM means the
 * manufacturer, not a lock: `vkmCaCert` contains the manufacturer's key, and `vkmSign` its signature.
 */
export function issueLockCertificate(
  world: World,
  pubKey: string,
  devCaCert = '',
): LockCertificate {
  const maker = makerKey(world);
  const vkmSign = sign(toBytes(pubKey + devCaCert), maker);
  return {
    devCaCert,
    vkmCaCert: `${maker.publicKey} ${signAsServer(world, maker.publicKey)}`,
    vkmSign,
    serverSign: signAsServer(world, vkmSign),
    pubKey,
  };
}

/** Returns the lock's public key. Throws if a signature is invalid. */
export function verifyLockCertificate(world: World, certificate: LockCertificate): string {
  const { devCaCert, vkmCaCert, vkmSign, serverSign, pubKey } = certificate;
  const platform = serverKey(world).publicKey;
  const [maker = '', makerSignature = ''] = vkmCaCert.split(' ');
  if (!verify(toBytes(maker), makerSignature, platform)) {
    throw new ServiceError('ERR_VKM_CERT_ISSUER_VERIFY_FAILED');
  }
  if (!verify(toBytes(pubKey + devCaCert), vkmSign, maker)) {
    throw new ServiceError('ERR_VERIFY_VKM_SIGN_FAIL');
  }
  if (!verify(toBytes(vkmSign), serverSign, platform)) {
    throw new ServiceError('ERR_VERIFY_SERVER_SIGN_FAIL');
  }
  return pubKey;
}
