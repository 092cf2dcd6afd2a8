import type { Firmware } from '@orsel/cloud/api/responses/sanitizer';
import { SANITIZER_API } from '@orsel/cloud/api/SANITIZER_API';
import type { CardDeviceInfoModel } from '@orsel/devices/CardDeviceInfoModel';
import { toCodeUnits } from '@orsel/foundation/utils/codeUnits';
import { hexUtils } from '@orsel/foundation/utils/hexUtils';
import type { FirmwareVersion, SanitizerVersions } from '../records/SanitizerVersions';
import { sanitizerManagement } from '../SanitizerManagement';
import { isArchiveDownloaded } from './archive';

/** New firmware for a sanitizer or for its accessory. */
export interface FirmwareUpdate {
  readonly deviceModel: string;
  /** Format `major.minor.build`. */
  readonly onlineVersion: string;
  /** The same version as one number, as in `UpgradeRecord`. */
  readonly firVersion: number;
  /**
   * True if the phone has already downloaded the archive. Always true for an accessory, which downloads its
   * own firmware.
   */
  readonly isDownload: boolean;
  /** The response of the cloud. */
  readonly resultData: Firmware;
  readonly desc: string;
  /** JSON with the release notes by language. The app prefers it to `desc`. */
  readonly descV2: string;
}

export interface FirmwareUpdates {
  readonly sanitizerUpdateData?: FirmwareUpdate;
  readonly accessoryUpdateData?: FirmwareUpdate;
}

/** Values of `deviceType` in requests. */
const deviceTypes = { nearby: 1, throughCloud: 2, accessory: 3 };

export async function findUpdates(
  { deviceModel, extData }: CardDeviceInfoModel,
  { sanitizerVersion, accessoryVersion }: SanitizerVersions,
): Promise<FirmwareUpdates> {
  const deviceType = sanitizerManagement.isRemoteAuth
    ? deviceTypes.throughCloud
    : deviceTypes.nearby;
  const accessoryModel = extData.attach?.deviceModel;
  return {
    sanitizerUpdateData: await fetchUpdate(
      sanitizerVersion,
      deviceModel,
      deviceType,
      isArchiveDownloaded,
    ),
    accessoryUpdateData:
      accessoryVersion && accessoryModel
        ? await fetchUpdate(
            accessoryVersion,
            accessoryModel,
            deviceTypes.accessory,
            async () => true,
          )
        : undefined,
  };
}

async function fetchUpdate(
  { iVersion, type }: FirmwareVersion,
  deviceModel: string,
  deviceType: number,
  isDownloaded: (firmware: Firmware) => Promise<boolean>,
): Promise<FirmwareUpdate | undefined> {
  // `type` combines the major and minor version. `version` and `iVersion` are the build number.
  const { data } = await SANITIZER_API.SANITIZER_FIRMWARE_LAST_V2({
    deviceModel,
    version: iVersion,
    type,
    deviceType,
  });
  return data
    ? {
        deviceModel,
        onlineVersion: [data.type >> 8, data.type & 0xff, data.version].join('.'),
        firVersion: data.type * 0x10000 + data.version,
        isDownload: await isDownloaded(data),
        resultData: data,
        desc: data.desc,
        descV2: data.descV2,
      }
    : undefined;
}

/**
 * The payload of the update command: one part for the accessory, then one for the sanitizer. A part contains
 * 1, the length and the URL of the new firmware, or only 0 if there is none.
 */
export const updatePayload = ({ accessoryUpdateData, sanitizerUpdateData }: FirmwareUpdates) =>
  [accessoryUpdateData, sanitizerUpdateData].flatMap((update) => {
    const url = toCodeUnits(update?.resultData.firmware ?? '');
    return update ? [1, ...hexUtils.Int2Bytes(url.length, 2), ...url] : [0];
  });
