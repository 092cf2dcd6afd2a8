/*
 * Holds the state of the simulated object storage: the stored bytes and the tokens that permit
 * uploads, both kept per world. A token is made for one object name and filed under its access key
 * ID. A PUT names that ID in its authorization header, by which `isUploadAllowed` finds the token,
 * rebuilds the signed text and compares signatures. `storeObject` writes to the same map without a
 * token.
 */
import { createHmac, randomBytes } from 'node:crypto';
import { settings } from '@orsel/foundation/settings';
import type { UploadToken } from '@platform/objectStorage.types';
import { perWorld } from '../world/perWorld';
import type { World } from '../world/World';

const endpoint = `storage.${new URL(settings.platformDomainUrl).host}`;
const bucketName = 'uploads';
export const storageUrl = `https://${bucketName}.${endpoint}/`;

const MAX_SIGNATURE_AGE_MS = 15 * 60_000;

const tokens = perWorld(() => new Map<string, UploadToken>());

/** Uploaded files, by object name. */
export const storedObjects = perWorld(() => new Map<string, Uint8Array>());

/**
 * The random folder keeps files with equal names apart.
 */
const createObjectName = (folder: string, fileName: string) =>
  `${folder}/${randomBytes(8).toString('hex')}/${fileName}`;

/**
 * Encodes each segment separately so that the slashes remain: `voices/ab/my file.mp3` becomes
 * `voices/ab/my%20file.mp3`. `objectNameFromUrl` reverses this.
 */
const objectUrl = (objectName: string) =>
  storageUrl + objectName.split('/').map(encodeURIComponent).join('/');

export const objectNameFromUrl = (url: URL) => decodeURIComponent(url.pathname.slice(1));

/** Returns a new URL for a file that will be uploaded later. */
export const createUploadUrl = (folder: string, fileName: string) =>
  objectUrl(createObjectName(folder, fileName));

/** Stores a file without an upload. Returns its URL. */
export function storeObject(world: World, folder: string, fileName: string, bytes: Uint8Array) {
  const objectName = createObjectName(folder, fileName);
  storedObjects(world).set(objectName, bytes);
  return objectUrl(objectName);
}

export const createTokenForNewFile = (world: World, folder: string, fileName: string) =>
  createUploadToken(world, createObjectName(folder, fileName));

export function createUploadToken(world: World, objectName: string): UploadToken {
  const token = {
    securityToken: randomBytes(24).toString('base64'),
    accessKeyId: randomBytes(8).toString('hex'),
    accessKeySecret: randomBytes(16).toString('hex'),
    endpoint,
    bucketName,
    objectName,
    url: objectUrl(objectName),
  };
  tokens(world).set(token.accessKeyId, token);
  return token;
}

/** The signature must be recent, and made with the token for this object. */
export function isUploadAllowed(
  world: World,
  objectName: string,
  headers: Readonly<Record<string, string | undefined>>,
): boolean {
  const [, id = '', signature] = /^OSS (\w+):(.+)$/.exec(headers.authorization ?? '') ?? [];
  const token = tokens(world).get(id);
  // Also ends the check if the header is missing or malformed, or the ID is unknown, because
  // `token` is then undefined.
  if (token?.objectName !== objectName) {
    return false;
  }
  const date = headers['x-oss-date'] ?? headers.date ?? '';
  // The signature depends on the order of these lines and on the empty ones for absent headers.
  // The date gets a second line only if it came from `x-oss-date`.
  const signedLines = [
    'PUT',
    headers['content-md5'] ?? '',
    headers['content-type'] ?? '',
    date,
    ...(headers['x-oss-date'] ? [`x-oss-date:${date}`] : []),
    `x-oss-security-token:${headers['x-oss-security-token']}`,
    `/${bucketName}/${objectName}`,
  ];
  const expected = createHmac('sha1', token.accessKeySecret).update(signedLines.join('\n'));
  return (
    Math.abs(Date.parse(date) - world.clock.now()) < MAX_SIGNATURE_AGE_MS &&
    headers['x-oss-security-token'] === token.securityToken &&
    signature === expected.digest('base64')
  );
}
