import { globalSettingDao } from '@orsel/foundation/storage/globalSettingDao';
import { device } from '@platform/device';
import { JPushMessageModule } from '@platform/native/JPushMessageModule';

/** Checks that pass in silence after the user has been asked to allow notifications. */
const SILENT_CHECKS = 5;

/**
 * True when notifications are allowed, false when the user is to be asked for them now. Undefined
 * when they were asked not long ago in this version of the app.
 */
export async function checkAllowNotification(): Promise<boolean | undefined> {
  const { appVersion } = device;
  const isAllowed = await JPushMessageModule.checkAllowNotification();
  if (isAllowed) {
    globalSettingDao.setAPPOpenNotificationPageDialogCount(SILENT_CHECKS, appVersion);
    return true;
  }
  const { count, innerVersion } = await globalSettingDao.getAPPOpenNotificationPageDialogCount();
  if (innerVersion !== appVersion || count >= SILENT_CHECKS) {
    return false;
  }
  globalSettingDao.setAPPOpenNotificationPageDialogCount(count + 1, appVersion);
  return undefined;
}
