import type { AppUpgrade } from '@orsel/cloud/api/responses/account';
import { CONSTANT } from '@orsel/foundation/constants/CONSTANT';
import { Log_W } from '@orsel/foundation/log/Log';
import { isAndroid } from '@orsel/foundation/screen/PlatformUtils';
import { settings } from '@orsel/foundation/settings';
import { globalSettingDao } from '@orsel/foundation/storage/globalSettingDao';
import { parseJsonObject, stringOrUndefined } from '@orsel/foundation/utils/parseJsonObject';
import { tryRead } from '@orsel/foundation/utils/tryRead';
import { getCurrentLocal } from '@orsel/i18n/strings';
import { UpgradeModule } from '@platform/native/UpgradeModule';
import { openUrl } from '@platform/openUrl';

export const isMandatory = ({ type }: AppUpgrade) => Boolean(type);

export const releaseNotesOf = ({ desc, descV2 }: AppUpgrade): string =>
  localizedNotes(descV2) || desc;

/** `descV2`: JSON with the release notes by language. */
export function localizedNotes(descV2: string | undefined): string | undefined {
  const texts = descV2 && tryRead('The release notes', () => parseJsonObject(descV2));
  return texts ? stringOrUndefined(texts[getCurrentLocal()]) : undefined;
}

/** Prevents the next few automatic checks from offering this upgrade. */
export function postponeUpgradeReminder({ innerVersion }: AppUpgrade): void {
  // 0: no check has skipped the upgrade yet.
  globalSettingDao.setAPPUpgradeDialogCount(0, innerVersion);
}

let removeRetryListener: (() => void) | undefined;

export const isStoreUpgrade = () => !isAndroid() || settings.androidStoreUrl !== '';

/** Downloads and installs the app on Android, if its store allows that. Otherwise opens the store. */
export function startUpgrade(upgrade: AppUpgrade): void {
  if (!isAndroid()) {
    UpgradeModule.upgrade(CONSTANT.APP_DEVELOPER.IOS_APPSTORE_APPID);
    return;
  }
  if (isStoreUpgrade()) {
    openUrl(settings.androidStoreUrl).catch((error) =>
      Log_W('The app store could not be opened', error),
    );
    return;
  }
  // The user can cancel the download unless the upgrade is mandatory.
  const download = () => UpgradeModule.upgrade(upgrade.url, !isMandatory(upgrade));
  // The phone emits `RE_DOWNLOAD` if the download has to start again. Only the latest download is repeated.
  removeRetryListener?.();
  removeRetryListener = UpgradeModule.addListener('RE_DOWNLOAD', download);
  download();
}
