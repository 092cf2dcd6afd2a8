import type { CardDeviceInfoModel } from '@orsel/devices/CardDeviceInfoModel';
import { jsonRecord } from '@orsel/foundation/utils/parseJsonObject';
import { readable } from '@orsel/foundation/utils/tryParse';
import { notesIn } from '@orsel/framework/dialogs/appUpgrade';
import { getCurrentLocal, strings } from '@orsel/i18n/strings';
import type { FirmwareUpdate, FirmwareUpdates } from '../../logic/firmware/findUpdates';

/** What the user reads of new firmware before they take it. */
export interface FirmwareOffer {
  readonly current: string;
  readonly next: string;
  /** In milliseconds. */
  readonly released: number;
  readonly news: string;
  /** The sanitizer can fetch it as it sits there. */
  readonly fitsInBase: boolean;
}

/** New firmware that the phone brings: the sanitizer's alone. */
export const ownOffer = (
  { updateInfo }: CardDeviceInfoModel,
  { onlineVersion, resultData, descV2, desc }: FirmwareUpdate,
): FirmwareOffer => ({
  current: updateInfo?.deviceVersion ?? '',
  next: onlineVersion,
  released: resultData.ctime,
  news: notesIn(descV2) || splitNotes(desc).text,
  fitsInBase: true,
});

/** New firmware that the sanitizer and its accessory fetch themselves. */
export function joinedOffer(
  card: CardDeviceInfoModel,
  { sanitizerUpdateData: own, accessoryUpdateData: accessory }: FirmwareUpdates,
): FirmwareOffer {
  const { deviceVersion = '', accessoryVersion } = card.updateInfo ?? {};
  const present = accessoryVersion?.deviceVersion;
  const ownNews = notesIn(own?.descV2) ?? '';
  const accessoryNews = notesIn(accessory?.descV2) ?? '';
  const accessoryName = accessoryNameOf(card);
  const heading = strings('sanitizerInfoPage.accessoryFirmwareUpgradePopTip', { accessoryName });
  return {
    current: withAccessory(deviceVersion, present),
    next: withAccessory(own?.onlineVersion ?? deviceVersion, accessory?.onlineVersion ?? present),
    released: Math.max(own?.resultData.ctime ?? 0, accessory?.resultData.ctime ?? 0),
    news:
      own && accessoryNews
        ? `${ownNews}\n\n${heading}\n${accessoryNews}`
        : ownNews || accessoryNews,
    fitsInBase: splitNotes(own?.desc).fitsInBase,
  };
}

/** In the user's language, as the model's profile calls it. */
export function accessoryNameOf(card: CardDeviceInfoModel): string {
  const { AccessoryInfo } = card.getDeviceUIProfile(card.currentAccessory);
  return AccessoryInfo?.Name?.[`Name_${getCurrentLocal()}`] ?? '';
}

/** Behind a dollar sign, the plain notes may end with a record for the app. */
function splitNotes(notes: string | null | undefined): { text: string; fitsInBase: boolean } {
  const desc = notes ?? '';
  const [text = '', json] = desc.split('$');
  const record = json && readable('What follows the release notes', () => jsonRecord(json));
  return record
    ? { text, fitsInBase: !('canUpdateInTable' in record) || record.canUpdateInTable === 1 }
    : { text: desc, fitsInBase: true };
}

/** 1.2.45 with an accessory of 2.0.7 is written 1.2.45/7. */
export const withAccessory = (version: string, ofAccessory: string | undefined): string =>
  ofAccessory ? `${version}/${ofAccessory.split('.').at(-1)}` : version;
