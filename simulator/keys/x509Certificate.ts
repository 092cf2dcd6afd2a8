import { AsnConvert } from '@peculiar/asn1-schema';
import {
  AlgorithmIdentifier,
  Certificate,
  Name,
  SubjectPublicKeyInfo,
  TBSCertificate,
  Validity,
  Version,
} from '@peculiar/asn1-x509';
import { sm2 } from 'sm-crypto';
import { perWorld } from '../world/perWorld';
import type { World } from '../world/World';
import type { KeyPair } from './cipher';

const ecPublicKey = '1.2.840.10045.2.1';
const sm2Signature = '1.2.156.10197.1.501';
/** The object identifier of the SM2 curve, 1.2.156.10197.1.301, in DER. */
const curve = Buffer.from('06082a811ccf5501822d', 'hex');

/**
 * The key pairs in the locks' X.509 certificates, by serial. The app itself encrypts data with them, so they
 * are real SM2 keys, unlike those of `lockKey`.
 */
const keys = perWorld(() => new Map<string, KeyPair>());

export function certificateKey(world: World, serial: string): KeyPair {
  const key = keys(world).get(serial) ?? sm2.generateKeyPairHex();
  keys(world).set(serial, key);
  return key;
}

const toArrayBuffer = (buffer: Buffer): ArrayBuffer => Uint8Array.from(buffer).buffer;

/**
 * Returns a lock's X.509 certificate in DER form, as Base64. The cloud sends it as `devCaCert`. Its signature
 * is empty, because the app only checks the manufacturer's separate signature.
 */
export function createX509Certificate(world: World, serial: string): string {
  const signatureAlgorithm = new AlgorithmIdentifier({ algorithm: sm2Signature });
  const tbsCertificate = new TBSCertificate({
    version: Version.v3,
    serialNumber: toArrayBuffer(Buffer.from(serial, 'hex')),
    signature: signatureAlgorithm,
    issuer: new Name([]),
    validity: new Validity({ notBefore: new Date(0), notAfter: new Date('2099-12-31') }),
    subject: new Name([]),
    subjectPublicKeyInfo: new SubjectPublicKeyInfo({
      algorithm: new AlgorithmIdentifier({
        algorithm: ecPublicKey,
        parameters: toArrayBuffer(curve),
      }),
      subjectPublicKey: toArrayBuffer(Buffer.from(certificateKey(world, serial).publicKey, 'hex')),
    }),
  });
  const certificate = new Certificate({
    tbsCertificate,
    signatureAlgorithm,
    signatureValue: new ArrayBuffer(64),
  });
  return Buffer.from(AsnConvert.serialize(certificate)).toString('base64');
}
