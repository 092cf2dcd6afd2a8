import type { IconName } from '@components/Icon';
import { activityIcons } from '@orsel/foundation/constants/activityIcons';
import { COLOR } from '@orsel/foundation/constants/COLOR';

const kinds = activityIcons.GENERAL_DEVICE_DYNAMIC_ICON_TYPE;
type Kind = (typeof kinds)[keyof typeof kinds];

interface ActivityIcon {
  name: IconName;
  color: string;
}

/** Something that the lock did as it should. */
const usual = (name: IconName): ActivityIcon => ({ name, color: COLOR.COLOR_2550F7 });
/** Something was taken away or switched off. */
const ended = (name: IconName): ActivityIcon => ({ name, color: COLOR.COLOR_747474 });
/** Somebody should look into it; unlocking under duress is among these. */
const alarm = (name: IconName): ActivityIcon => ({ name, color: COLOR.COLOR_DA1111 });

const remoteOperation = usual('cellphoneCog');
const remoteUnlock = usual('cellphoneWireless');
const fingerThreat = alarm('fingerprint');
const passwordThreat = alarm('dialpad');
const palmThreat = alarm('handBackRightOutline');

const icons: Readonly<Record<Kind, ActivityIcon>> = {
  [kinds.bleUnlock]: usual('dialpad'),
  [kinds.remoteUnlock]: remoteUnlock,
  [kinds.fingerUnlock]: usual('fingerprint'),
  [kinds.faceUnlock]: usual('faceRecognition'),
  [kinds.otpUnlock]: usual('timerLockOpenOutline'),
  [kinds.pwdUnlock]: usual('dialpad'),
  [kinds.huaWeiUnlock]: usual('walletOutline'),
  [kinds.wearUnlock]: usual('watchVariant'),
  [kinds.VCardUnlock]: usual('smartCardOutline'),
  [kinds.closeDoor]: usual('doorClosed'),
  [kinds.fingerVeinUnlock]: usual('handPointingUp'),
  [kinds.palmUnlock]: usual('handBackRightOutline'),
  [kinds.passwordThreatUnlock]: passwordThreat,
  [kinds.fingerThreatUnlock]: fingerThreat,
  [kinds.fingerVeinThreatUnlock]: fingerThreat,
  [kinds.palmThreatUnlock]: palmThreat,
  [kinds.electronicUnlock]: usual('homeExportOutline'),
  [kinds.mechKeyUnlock]: usual('keyVariant'),
  [kinds.openedDoor]: usual('doorOpen'),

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
  [kinds.enableAlwaysOpen]: usual('lockOpenVariantOutline'),
  [kinds.disableAlwaysOpen]: ended('lockOutline'),
  [kinds.alwaysOpenUnlock]: usual('lockOpenCheckOutline'),

  [kinds.ringDoorbell]: usual('bellRingOutline'),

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
  [kinds.mainAndBackupBattNormal]: usual('batteryCheckOutline'),

  [kinds.enableCustomTheme]: usual('paletteOutline'),
  [kinds.disableCustomTheme]: ended('paletteOutline'),
  [kinds.setTheme]: usual('imageCheckOutline'),
  [kinds.sendTheme]: usual('imageMove'),
  [kinds.deleteTheme]: ended('imageRemoveOutline'),
  [kinds.createTheme]: usual('imagePlusOutline'),
  [kinds.removeThemeFromLock]: ended('imageMinusOutline'),
  [kinds.updateSystemConfig]: usual('cogOutline'),

  [kinds.AntiLockOpen]: usual('shieldLockOutline'),
  [kinds.AntiLockClose]: ended('shieldLockOpenOutline'),
  [kinds.ArmOpen]: usual('shieldHomeOutline'),
  [kinds.ArmClose]: ended('shieldOffOutline'),
  [kinds.ChildLockOpen]: usual('humanChild'),
  [kinds.ChildLockClose]: ended('humanChild'),

  [kinds.del_fingerVeinUnlock]: ended('handPointingUp'),
  [kinds.del_fingerUnlock]: ended('fingerprint'),
  [kinds.del_pwdUnlock]: ended('dialpad'),
  [kinds.del_faceUnlock]: ended('faceRecognition'),
  [kinds.del_palmUnlock]: ended('handBackRightOutline'),
  [kinds.del_VCardUnlock]: ended('smartCardOutline'),
  [kinds.addUser]: usual('accountPlusOutline'),
  [kinds.del_User]: ended('accountMinusOutline'),
  [kinds.upd_User_name]: usual('accountEditOutline'),

  [kinds.set_voice_msg]: usual('microphoneOutline'),
  [kinds.del_voice_msg]: ended('microphoneOff'),
};

/** The picture beside a record of a General lock; the parts that `Icon` takes. */
export function getGeneralLockDeviceDynamicIcon(
  record: { iconType?: number } | null,
): ActivityIcon | undefined {
  return (icons as Readonly<Record<number, ActivityIcon | undefined>>)[record?.iconType ?? 0];
}
