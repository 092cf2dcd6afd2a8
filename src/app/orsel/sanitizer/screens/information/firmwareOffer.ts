import type { CardDeviceInfoModel } from '@orsel/devices/CardDeviceInfoModel';
import { parseJsonObject } from '@orsel/foundation/utils/parseJsonObject';
import { tryRead } from '@orsel/foundation/utils/tryRead';
import { localizedNotes } from '@orsel/framework/dialogs/appUpgrade';
import { getCurrentLocal, strings } from '@orsel/i18n/strings';
import type { FirmwareUpdate, FirmwareUpdates } from '../../logic/firmware/findUpdates';

/** What the user sees about new firmware before installing it. */
export interface FirmwareOffer {
  readonly current: string;
  readonly next: string;
  /** Unix time in milliseconds. */
  readonly released: number;
  readonly releaseNotes: string;
  readonly canUpdateOnAccessory: boolean;
}

/** For an update over Bluetooth, which never includes the accessory. */
export const createBleOffer = (
  { updateInfo: installedVersions }: CardDeviceInfoModel,
  { onlineVersion, resultData, descV2, desc }: FirmwareUpdate,
): FirmwareOffer => ({
  current: installedVersions?.deviceVersion ?? '',
  next: onlineVersion,
  released: resultData.ctime,
  releaseNotes: localizedNotes(descV2) || splitNotes(desc).text,
  // Only checked for updates through the cloud.
  canUpdateOnAccessory: true,
});

/** For an update through the cloud, which may include the accessory. */
export function createCloudOffer(
  card: CardDeviceInfoModel,
  { sanitizerUpdateData: sanitizerUpdate, accessoryUpdateData: accessoryUpdate }: FirmwareUpdates,
): FirmwareOffer {
  const { deviceVersion = '', accessoryVersion } = card.updateInfo ?? {};
  const currentAccessoryVersion = accessoryVersion?.deviceVersion;
  const sanitizerNotes = localizedNotes(sanitizerUpdate?.descV2) ?? '';
  const accessoryNotes = localizedNotes(accessoryUpdate?.descV2) ?? '';
  const accessoryName = getAccessoryName(card);
  const heading = strings('sanitizerInfoPage.accessoryFirmwareUpgradePopTip', { accessoryName });
  return {
    current: joinVersions(deviceVersion, currentAccessoryVersion),
    next: joinVersions(
      sanitizerUpdate?.onlineVersion ?? deviceVersion,
      accessoryUpdate?.onlineVersion ?? currentAccessoryVersion,
    ),
    released: Math.max(
      sanitizerUpdate?.resultData.ctime ?? 0,
      accessoryUpdate?.resultData.ctime ?? 0,
    ),
    releaseNotes:
      sanitizerUpdate && accessoryNotes
        ? `${sanitizerNotes}\n\n${heading}\n${accessoryNotes}`
        : sanitizerNotes || accessoryNotes,
    canUpdateOnAccessory: splitNotes(sanitizerUpdate?.desc).canUpdateOnAccessory,
  };
}

export function getAccessoryName(card: CardDeviceInfoModel): string {
  const { AccessoryInfo } = card.getDeviceUIProfile(card.currentAccessory);
  return AccessoryInfo?.Name?.[`Name_${getCurrentLocal()}`] ?? '';
}

/**
 * Splits the `desc` of an update. The release notes may end with a dollar sign and a JSON object for the app.
 */
function splitNotes(notes: string | null | undefined): {
  text: string;
  canUpdateOnAccessory: boolean;
} {
  const desc = notes ?? '';
  const [text = '', json] = desc.split('$');
  const record = json && tryRead('The text after the release notes', () => parseJsonObject(json));
  return record
    ? {
        text,
        canUpdateOnAccessory: !('canUpdateInTable' in record) || record.canUpdateInTable === 1,
      }
    : { text: desc, canUpdateOnAccessory: true };
}

/** Adds the accessory's build number: 1.2.45 and 2.0.7 become 1.2.45/7. */
export const joinVersions = (version: string, accessoryVersion: string | undefined): string =>
  accessoryVersion ? `${version}/${accessoryVersion.split('.').at(-1)}` : version;
