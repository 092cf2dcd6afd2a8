import { isiOS } from '@orsel/foundation/screen/PlatformUtils';
import { globalSettingDao } from '@orsel/foundation/storage/globalSettingDao';
import { device } from '@platform/device';
import { JPushMessageModule } from '@platform/native/JPushMessageModule';
import { hasPermission, requestPermissions } from '@platform/permissions';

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

const NOTIFICATION_PERMISSION = 'android.permission.POST_NOTIFICATIONS';
/** From here on an app has to ask for it. */
const ANDROID_13 = 33;

/** The phone asks the user itself, if it may still do so. Otherwise they find the switch in its settings. */
export async function startNotificationSetting(): Promise<number> {
  if (!(await promptForPermission())) {
    JPushMessageModule.startNotificationSetting();
  }
  return 0;
}

async function promptForPermission(): Promise<boolean> {
  if (isiOS() || device.apiLevel < ANDROID_13 || (await hasPermission(NOTIFICATION_PERMISSION))) {
    return false;
  }
  const { [NOTIFICATION_PERMISSION]: answer } = await requestPermissions([NOTIFICATION_PERMISSION]);
  return answer !== 'never_ask_again';
}
