import type { LockCertificate } from '@platform/native/PeripheralBleModule';
import { ServiceError } from '../ServiceError';
import { perWorld } from '../world/perWorld';
import type { World } from '../world/World';
import { newKeyPair, sign, verify } from './cipher';
import { serverKey, serverSign } from './serverKey';

/** The lock maker signs the keys of locks; the platform vouches for the maker. */
const makerKey = perWorld(newKeyPair);

const bytes = (text: string) => Buffer.from(text, 'utf8');

/** What the cloud tells of a lock's key. `devCaCert` is the lock's own certificate. */
export function issueLockCertificate(
  world: World,
  pubKey: string,
  devCaCert = '',
): LockCertificate {
  const maker = makerKey(world);
  const vkmSign = sign(bytes(pubKey + devCaCert), maker);
  return {
    devCaCert,
    vkmCaCert: `${maker.publicKey} ${serverSign(world, maker.publicKey)}`,
    vkmSign,
    serverSign: serverSign(world, vkmSign),
    pubKey,
  };
}

/** Gives the lock's public key when everybody has signed. */
export function verifyLockCertificate(world: World, certificate: LockCertificate): string {
  const { devCaCert, vkmCaCert, vkmSign, serverSign, pubKey } = certificate;
  const platform = serverKey(world).publicKey;
  const [maker = '', vouched = ''] = vkmCaCert.split(' ');
  if (!verify(bytes(maker), vouched, platform)) {
    throw new ServiceError('ERR_VKM_CERT_ISSUER_VERIFY_FAILED');
  }
  if (!verify(bytes(pubKey + devCaCert), vkmSign, maker)) {
    throw new ServiceError('ERR_VERIFY_VKM_SIGN_FAIL');
  }
  if (!verify(bytes(vkmSign), serverSign, platform)) {
    throw new ServiceError('ERR_VERIFY_SERVER_SIGN_FAIL');
  }
  return pubKey;
}
