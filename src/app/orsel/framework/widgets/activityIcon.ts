import type { IconName } from '@components/Icon';
import { activityIcons } from '@orsel/foundation/constants/activityIcons';
import { COLOR } from '@orsel/foundation/constants/COLOR';

const kinds = activityIcons.GENERAL_DEVICE_DYNAMIC_ICON_TYPE;
type Kind = (typeof kinds)[keyof typeof kinds];

interface ActivityIcon {
  name: IconName;
  color: string;
}

const normal = (name: IconName): ActivityIcon => ({ name, color: COLOR.COLOR_2550F7 });
/** Something was removed or disabled. */
const ended = (name: IconName): ActivityIcon => ({ name, color: COLOR.COLOR_747474 });
const alarm = (name: IconName): ActivityIcon => ({ name, color: COLOR.COLOR_DA1111 });

const remoteOperation = normal('cellphoneCog');
const remoteUnlock = normal('cellphoneWireless');
// "Threat" and "holding" mean that somebody forced the user to unlock the door.
const fingerThreat = alarm('fingerprint');
const passwordThreat = alarm('dialpad');
const palmThreat = alarm('handBackRightOutline');

const icons: Readonly<Record<Kind, ActivityIcon>> = {
  // Also used for unknown unlock methods.
  [kinds.bleUnlock]: normal('dialpad'),
  [kinds.remoteUnlock]: remoteUnlock,
  [kinds.fingerUnlock]: normal('fingerprint'),
  [kinds.faceUnlock]: normal('faceRecognition'),
  [kinds.otpUnlock]: normal('timerLockOpenOutline'),
  [kinds.pwdUnlock]: normal('dialpad'),
  [kinds.huaWeiUnlock]: normal('walletOutline'),
  [kinds.wearUnlock]: normal('watchVariant'),
  [kinds.VCardUnlock]: normal('smartCardOutline'),
  [kinds.closeDoor]: normal('doorClosed'),
  [kinds.fingerVeinUnlock]: normal('handPointingUp'),
  [kinds.palmUnlock]: normal('handBackRightOutline'),
  [kinds.passwordThreatUnlock]: passwordThreat,
  [kinds.fingerThreatUnlock]: fingerThreat,
  [kinds.fingerVeinThreatUnlock]: fingerThreat,
  [kinds.palmThreatUnlock]: palmThreat,
  [kinds.electronicUnlock]: normal('homeExportOutline'),
  [kinds.mechKeyUnlock]: normal('keyVariant'),
  [kinds.openedDoor]: normal('doorOpen'),

  [kinds.remoteUnlockTimeout]: remoteUnlock,
  [kinds.remoteUnlockFailure]: remoteUnlock,
  [kinds.remoteUnlockCancel]: remoteUnlock,
  [kinds.disableUser]: remoteOperation,
  [kinds.enableUser]: remoteOperation,
  [kinds.disableKey]: remoteOperation,
  [kinds.enableKey]: remoteOperation,
  [kinds.remoteAddPhone]: remoteOperation,
  [kinds.remoteDeletePhone]: remoteOperation,
  [kinds.remoteAddPwd]: remoteOperation,
  [kinds.remoteChangePwd]: remoteOperation,
  [kinds.remoteDeletePwd]: remoteOperation,
  [kinds.remoteSetting]: remoteOperation,
  [kinds.remoteViewing]: remoteOperation,
  [kinds.enableAlwaysOpen]: normal('lockOpenVariantOutline'),
  [kinds.disableAlwaysOpen]: ended('lockOutline'),
  [kinds.alwaysOpenUnlock]: normal('lockOpenCheckOutline'),

  [kinds.ringDoorbell]: normal('bellRingOutline'),

  [kinds.fingerWarning]: alarm('fingerprintOff'),
  [kinds.pwdWarning]: alarm('formTextboxPassword'),
  [kinds.cardWarning]: alarm('cardRemoveOutline'),
  [kinds.thiefPryWarning]: alarm('vibrate'),
  [kinds.freezeWarning]: alarm('lockAlertOutline'),
  [kinds.lowPowerWarning]: alarm('batteryAlertVariantOutline'),
  [kinds.lockUpgradeWarning]: alarm('update'),
  [kinds.lockUnusualWarning]: alarm('alertCircleOutline'),
  [kinds.faceWarning]: alarm('faceRecognition'),
  [kinds.keyOpenWarning]: alarm('keyAlertOutline'),
  [kinds.pwdHoldingWarning]: passwordThreat,
  [kinds.fingerHoldingWarning]: fingerThreat,
  [kinds.fingerVeinWarning]: alarm('handPointingUp'),
  [kinds.fingerVeinHoldingWarning]: fingerThreat,
  [kinds.stayWarning]: alarm('accountClockOutline'),
  [kinds.lowBackupPowerWarning]: alarm('batteryAlertVariant'),
  [kinds.outletPowerOutWarning]: alarm('powerPlugOffOutline'),
  [kinds.palmHoldingWarning]: palmThreat,
  [kinds.armElectronicWarning]: alarm('homeExportOutline'),
  [kinds.armMechanicalKeyWarning]: alarm('keyVariant'),
  [kinds.lockBodyCloseWarning]: alarm('lockOutline'),
  [kinds.lockBodyOpenWarning]: alarm('lockOpenAlertOutline'),
  [kinds.mainBattWarning]: alarm('batteryMinusOutline'),
  [kinds.backupBattWarning]: alarm('batteryMinusVariant'),
  [kinds.mainAndBackupBattNormal]: normal('batteryCheckOutline'),

  [kinds.enableCustomTheme]: normal('paletteOutline'),
  [kinds.disableCustomTheme]: ended('paletteOutline'),
  [kinds.setTheme]: normal('imageCheckOutline'),
  [kinds.sendTheme]: normal('imageMove'),
  [kinds.deleteTheme]: ended('imageRemoveOutline'),
  [kinds.createTheme]: normal('imagePlusOutline'),
  [kinds.removeThemeFromLock]: ended('imageMinusOutline'),
  [kinds.updateSystemConfig]: normal('cogOutline'),

  [kinds.AntiLockOpen]: normal('shieldLockOutline'),
  [kinds.AntiLockClose]: ended('shieldLockOpenOutline'),
  [kinds.ArmOpen]: normal('shieldHomeOutline'),
  [kinds.ArmClose]: ended('shieldOffOutline'),
  [kinds.ChildLockOpen]: normal('humanChild'),
  [kinds.ChildLockClose]: ended('humanChild'),

  [kinds.del_fingerVeinUnlock]: ended('handPointingUp'),
  [kinds.del_fingerUnlock]: ended('fingerprint'),
  [kinds.del_pwdUnlock]: ended('dialpad'),
  [kinds.del_faceUnlock]: ended('faceRecognition'),
  [kinds.del_palmUnlock]: ended('handBackRightOutline'),
  [kinds.del_VCardUnlock]: ended('smartCardOutline'),
  [kinds.addUser]: normal('accountPlusOutline'),
  [kinds.del_User]: ended('accountMinusOutline'),
  [kinds.upd_User_name]: normal('accountEditOutline'),

  [kinds.set_voice_msg]: normal('microphoneOutline'),
  [kinds.del_voice_msg]: ended('microphoneOff'),
};

/** Returns the icon for a record of the lock's activity. */
export function getGeneralLockDeviceDynamicIcon(
  record: { iconType?: number } | null,
): ActivityIcon | undefined {
  // No icon has the number 0.
  return (icons as Readonly<Record<number, ActivityIcon | undefined>>)[record?.iconType ?? 0];
}
