import type { CardDeviceInfoModel } from '@orsel/devices/CardDeviceInfoModel';
import { parseJsonObject } from '@orsel/foundation/utils/parseJsonObject';
import { tryParse } from '@orsel/foundation/utils/tryParse';
import { localizedNotes } from '@orsel/framework/dialogs/appUpgrade';
import { getCurrentLocal, strings } from '@orsel/i18n/strings';
import type { FirmwareUpdate, FirmwareUpdates } from '../../logic/firmware/findUpdates';

/** What the user reads of new firmware before they take it. */
export interface FirmwareOffer {
  readonly current: string;
  readonly next: string;
  /** In milliseconds. */
  readonly released: number;
  readonly releaseNotes: string;
  /** The sanitizer can fetch it as it sits there. */
  readonly canUpdateInBase: boolean;
}

/** New firmware that the phone brings: the sanitizer's alone. */
export const createBleOffer = (
  { updateInfo }: CardDeviceInfoModel,
  { onlineVersion, resultData, descV2, desc }: FirmwareUpdate,
): FirmwareOffer => ({
  current: updateInfo?.deviceVersion ?? '',
  next: onlineVersion,
  released: resultData.ctime,
  releaseNotes: localizedNotes(descV2) || splitNotes(desc).text,
  canUpdateInBase: true,
});

/** New firmware that the sanitizer and its accessory fetch themselves. */
export function createCloudOffer(
  card: CardDeviceInfoModel,
  { sanitizerUpdateData: own, accessoryUpdateData: accessory }: FirmwareUpdates,
): FirmwareOffer {
  const { deviceVersion = '', accessoryVersion } = card.updateInfo ?? {};
  const present = accessoryVersion?.deviceVersion;
  const ownNews = localizedNotes(own?.descV2) ?? '';
  const accessoryNews = localizedNotes(accessory?.descV2) ?? '';
  const accessoryName = getAccessoryName(card);
  const heading = strings('sanitizerInfoPage.accessoryFirmwareUpgradePopTip', { accessoryName });
  return {
    current: joinVersions(deviceVersion, present),
    next: joinVersions(own?.onlineVersion ?? deviceVersion, accessory?.onlineVersion ?? present),
    released: Math.max(own?.resultData.ctime ?? 0, accessory?.resultData.ctime ?? 0),
    releaseNotes:
      own && accessoryNews
        ? `${ownNews}\n\n${heading}\n${accessoryNews}`
        : ownNews || accessoryNews,
    canUpdateInBase: splitNotes(own?.desc).canUpdateInBase,
  };
}

/** In the user's language, as the model's profile calls it. */
export function getAccessoryName(card: CardDeviceInfoModel): string {
  const { AccessoryInfo } = card.getDeviceUIProfile(card.currentAccessory);
  return AccessoryInfo?.Name?.[`Name_${getCurrentLocal()}`] ?? '';
}

/** Behind a dollar sign, the plain notes may end with a record for the app. */
function splitNotes(notes: string | null | undefined): { text: string; canUpdateInBase: boolean } {
  const desc = notes ?? '';
  const [text = '', json] = desc.split('$');
  const record = json && tryParse('What follows the release notes', () => parseJsonObject(json));
  return record
    ? { text, canUpdateInBase: !('canUpdateInTable' in record) || record.canUpdateInTable === 1 }
    : { text: desc, canUpdateInBase: true };
}

/** 1.2.45 with an accessory of 2.0.7 is written 1.2.45/7. */
export const joinVersions = (version: string, ofAccessory: string | undefined): string =>
  ofAccessory ? `${version}/${ofAccessory.split('.').at(-1)}` : version;
