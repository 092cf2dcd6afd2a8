/*
 * Builds the titles and values that describe a sanitizer, in the order in which they are listed.
 * `informationRows` combines what the card knows about the device, such as its name, versions and
 * dates, with what the profile says about its maker. A row that doesn't apply is left out by
 * spreading an empty array, whereas a text that the profile lacks leaves a row with an empty
 * value. The optional action only names what can be done with a row; the caller has to carry it
 * out. Texts are looked up during the call, so rows must be built again after a change of
 * language.
 */
import type { CardDeviceInfoModel } from '@orsel/devices/CardDeviceInfoModel';
import type { DeviceProfile } from '@orsel/devices/profiles/DeviceProfile';
import { getLocalizedField } from '@orsel/devices/profiles/getLocalizedField';
import { deviceProfile } from '@orsel/foundation/constants/deviceProfile';
import { timestampToDateYMD } from '@orsel/foundation/utils/DateTimeUtils';
import { hexUtils } from '@orsel/foundation/utils/hexUtils';
import { getCurrentLocal, type StringKey, strings } from '@orsel/i18n/strings';
import { DEVICE_ACCESSORY_TYPE } from '../../logic/DEVICE_ACCESSORY_TYPE';
import { joinVersions } from './firmwareOffer';

export interface InformationRow {
  readonly title: string;
  readonly value: string;
  readonly action?: 'rename' | 'upgrade' | 'copy' | 'call' | 'open';
}

/**
 * Accepts only existing keys of this screen that end in `ItemTitle`, so a misspelled key or one of
 * another screen doesn't compile.
 */
type Title = Extract<StringKey, `sanitizerInfoPage.${string}ItemTitle`>;
const row = (title: Title, value: string, action?: InformationRow['action']): InformationRow => ({
  title: strings(title),
  value,
  action,
});

export function informationRows(
  card: CardDeviceInfoModel,
  profile: DeviceProfile,
  hasNewVersion: boolean,
): InformationRow[] {
  return [
    row('sanitizerInfoPage.deviceNameItemTitle', card.name, 'rename'),
    row('sanitizerInfoPage.deviceModelItemTitle', modelName(card, profile), 'copy'),
    // `showType` is 0 if this phone can use the sanitizer.
    ...(card.showType === 0 ? [firmwareRow(card, hasNewVersion)] : []),
    row('sanitizerInfoPage.SNItemTitle', serialNumber(card.barCode), 'copy'),
    ...dateRows(card),
    ...makerRows(profile),
  ];
}

/** On the table base R-M3Ultra, the sanitizer counts as another model. */
const modelName = ({ currentAccessory, extData }: CardDeviceInfoModel, profile: DeviceProfile) =>
  currentAccessory === DEVICE_ACCESSORY_TYPE.R_M3_Ultra
    ? (extData.deviceModel ?? deviceProfile.DEVICE_PROFILE.DeviceModel.R_M3Ultra)
    : (profile.DeviceModel ?? '');

function firmwareRow(
  { updateInfo: installedVersions }: CardDeviceInfoModel,
  hasNewVersion: boolean,
) {
  const title = 'sanitizerInfoPage.firmwareVersionItemTitle';
  // An available update takes precedence over the installed version and changes the action from
  // `copy` to `upgrade`.
  if (hasNewVersion) {
    return row(title, strings('sanitizerInfoPage.firmwareHasNewVersionItemSubtitle'), 'upgrade');
  }
  // Without an accessory version, only the sanitizer's own version is passed on. If no versions
  // have been read yet, a fixed text stands in their place.
  const version = installedVersions
    ? joinVersions(
        installedVersions.deviceVersion,
        installedVersions.accessoryVersion?.deviceVersion,
      )
    : strings('sanitizerInfoPage.firmwareNoNewVersionItemSubtitle');
  return row(title, version, 'copy');
}

/** Writes each byte of the hexadecimal bar code as a decimal number: `0A05` (10 and 5) becomes `105`. */
const serialNumber = (barCode: string) => hexUtils.hex2Bytes(barCode)?.join('') ?? '';

/**
 * Returns one row at most: the first binding wins over the activation. A time of 0 counts as
 * unknown, like a missing one.
 */
function dateRows({ firstBindTime, activeTime }: CardDeviceInfoModel): InformationRow[] {
  if (firstBindTime) {
    const day = timestampToDateYMD(firstBindTime);
    return [row('sanitizerInfoPage.FirstBindTimeItemTitle', day)];
  }
  return activeTime
    ? [row('sanitizerInfoPage.ActiveTimeItemTitle', timestampToDateYMD(activeTime))]
    : [];
}

function makerRows(profile: DeviceProfile): InformationRow[] {
  // The email is read under the exact key of this language, such as `Email_en`. If the profile
  // lacks that key, the row stays empty.
  const locale = getCurrentLocal();
  const hotLine = profile.HotLine_zhCN ?? '';
  return [
    row(
      'sanitizerInfoPage.brandNameItemTitle',
      getLocalizedField(profile, 'BrandName') ?? '',
      'copy',
    ),
    row(
      'sanitizerInfoPage.manufacturerNameItemTitle',
      getLocalizedField(profile, 'ManufacturerName') ?? '',
      'copy',
    ),
    row('sanitizerInfoPage.manufacturerURLItemTitle', profile.ManufacturerURL ?? '', 'open'),
    // The hotline is a Chinese phone number.
    ...(locale === 'zhCN' ? [row('sanitizerInfoPage.hotLineItemTitle', hotLine, 'call')] : []),
    row('sanitizerInfoPage.emailItemTitle', profile[`Email_${locale}`] ?? '', 'copy'),
    row(
      'sanitizerInfoPage.productManualURLItemTitle',
      getLocalizedField(profile, 'ProductManualURL') ?? '',
      'open',
    ),
  ];
}
