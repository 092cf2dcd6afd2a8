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
  /** The model that it is for. */
  readonly deviceModel: string;
  /** Major, minor and build number, joined by points. */
  readonly onlineVersion: string;
  /** The same as one number, as the sanitizer's record of an interrupted transfer has it. */
  readonly firVersion: number;
  /** The phone has the archive. An accessory fetches its own. */
  readonly isDownload: boolean;
  /** As the cloud tells it. */
  readonly resultData: Firmware;
  readonly desc: string;
  readonly descV2: string;
}

/** A part is missing when there is nothing newer for it. */
export interface FirmwareUpdates {
  readonly sanitizerUpdateData?: FirmwareUpdate;
  readonly accessoryUpdateData?: FirmwareUpdate;
}

/** The cloud has firmware apart for sanitizers that fetch it themselves. */
const deviceTypes = { nearby: 1, throughCloud: 2, accessory: 3 };

/** `versions` are those that the sanitizer has told last. */
export async function findUpdates(
  { deviceModel, extData }: CardDeviceInfoModel,
  { sanitizerVersion, accessoryVersion }: SanitizerVersions,
): Promise<FirmwareUpdates> {
  const kind = sanitizerManagement.canUseMqtt ? deviceTypes.throughCloud : deviceTypes.nearby;
  const accessoryModel = extData.attach?.deviceModel;
  return {
    sanitizerUpdateData: await fetchUpdate(
      sanitizerVersion,
      deviceModel,
      kind,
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
  const { data } = await SANITIZER_API.SANITIZER_FIRMWARE_LAST_V2({
    ...{ deviceModel, version: iVersion, type, deviceType },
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

/** Where a sanitizer and its accessory are to fetch their new firmware; the accessory's part comes first. */
export const updatePayload = ({ accessoryUpdateData, sanitizerUpdateData }: FirmwareUpdates) =>
  [accessoryUpdateData, sanitizerUpdateData].flatMap((update) => {
    const address = toCodeUnits(update?.resultData.firmware ?? '');
    return update ? [1, ...hexUtils.Int2Bytes(address.length, 2), ...address] : [0];
  });
