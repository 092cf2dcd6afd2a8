import { isiOS } from '@orsel/foundation/screen/PlatformUtils';
import { globalSettingDao } from '@orsel/foundation/storage/globalSettingDao';
import { device } from '@platform/device';
import { JPushMessageModule } from '@platform/native/JPushMessageModule';
import { hasPermission, requestPermissions } from '@platform/permissions';

const CHECKS_BETWEEN_PROMPTS = 5;

/**
 * True if notifications are allowed, false if the app should now prompt the user to allow them. Undefined if
 * this version of the app has prompted recently.
 *
 * The phone stores the number of checks since the last prompt. After a prompt, the caller resets it to 0.
 */
export async function checkAllowNotification(): Promise<boolean | undefined> {
  const { appVersion } = device;
  const isAllowed = await JPushMessageModule.checkAllowNotification();
  if (isAllowed) {
    // If the user turns notifications off later, the next check should prompt immediately.
    globalSettingDao.setAPPOpenNotificationPageDialogCount(CHECKS_BETWEEN_PROMPTS, appVersion);
    return true;
  }
  const { count, innerVersion } = await globalSettingDao.getAPPOpenNotificationPageDialogCount();
  if (innerVersion !== appVersion || count >= CHECKS_BETWEEN_PROMPTS) {
    return false;
  }
  globalSettingDao.setAPPOpenNotificationPageDialogCount(count + 1, appVersion);
  return undefined;
}

const NOTIFICATION_PERMISSION = 'android.permission.POST_NOTIFICATIONS';
/** API level. Since Android 13, notifications need a permission. */
const ANDROID_13 = 33;

/** Shows the system's permission prompt, or opens the notification settings if the system shows no prompt. */
export async function startNotificationSetting(): Promise<number> {
  if (!(await promptForPermission())) {
    JPushMessageModule.startNotificationSetting();
  }
  return 0;
}

/** Returns false if the system shows no prompt. */
async function promptForPermission(): Promise<boolean> {
  if (isiOS() || device.apiLevel < ANDROID_13 || (await hasPermission(NOTIFICATION_PERMISSION))) {
    return false;
  }
  const { [NOTIFICATION_PERMISSION]: answer } = await requestPermissions([NOTIFICATION_PERMISSION]);
  return answer !== 'never_ask_again';
}
