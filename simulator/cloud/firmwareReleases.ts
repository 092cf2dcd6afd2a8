import { createHash } from 'node:crypto';
import type { Firmware } from '@orsel/cloud/api/responses/sanitizer';
import { deviceProfile } from '@orsel/foundation/constants/deviceProfile';
import { settings } from '@orsel/foundation/settings';
import { encodeVersion, packFirmware, type Version } from '../devices/sanitizer/firmwarePackage';
import { perWorld } from '../world/perWorld';
import type { World } from '../world/World';

const { R_M3, R_M3d, R_M3Ultra } = deviceProfile.DEVICE_PROFILE.DeviceModel;

export const firmwareBaseUrl = `${settings.publicStorageUrl}/firmware/`;

export interface Release {
  readonly version: Version;
  readonly archive: Uint8Array;
  readonly url: string;
  /** MD5 of the archive. */
  readonly hash: string;
}

const notes = {
  en: 'Runs more quietly at night.',
  zhCN: '夜间运行更安静。',
  zhHK: '夜間運行更安靜。',
};

export function createRelease(model: string, version: Version, archive: Uint8Array): Release {
  const name = `${model.replaceAll(' ', '')}-${version.join('.')}.zip`;
  const hash = createHash('md5').update(archive).digest('hex');
  return { version, archive, url: `${firmwareBaseUrl}${name}`, hash };
}

/**
 * The latest firmware of sanitizers and their accessories, by model. The last number in each line is the size
 * in bytes.
 */
export const releases = perWorld(
  () =>
    new Map([
      [R_M3, createRelease(R_M3, [1, 3, 0], packFirmware([1, 3, 0], 40_000))],
      [R_M3d, createRelease(R_M3d, [1, 0, 4], packFirmware([1, 0, 4], 1000))],
      [R_M3Ultra, createRelease(R_M3Ultra, [1, 0, 4], packFirmware([1, 0, 4], 1000))],
    ] as [string, Release][]),
);

export const findRelease = (world: World, url: string): Release | undefined =>
  [...releases(world).values()].find((release) => release.url === url);

export function newerFirmware(
  world: World,
  model: string,
  installed: { readonly type: number; readonly version: number },
): Firmware | undefined {
  const newest = releases(world).get(model);
  // `type` contains the major and minor version, `version` the build number.
  const installedVersion = installed.type * 0x10000 + installed.version;
  if (!newest || encodeVersion(newest.version) <= installedVersion) {
    return undefined;
  }
  const [major, minor, build] = newest.version;
  return {
    version: build,
    type: major * 0x100 + minor,
    firmware: newest.url,
    hash: newest.hash,
    // The text, a dollar sign, and options in JSON. This option allows the update while the sanitizer is
    // mounted on its accessory.
    desc: `${notes.zhCN}$${JSON.stringify({ canUpdateInTable: 1 })}`,
    descV2: JSON.stringify(notes),
    ctime: world.clock.now(),
  };
}
