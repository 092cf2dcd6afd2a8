import {
  checkFirmware,
  checkGivenVersion,
  checkKnownFirmware,
  checkListed,
  checkMinVersion,
  checkOptionalVersion,
  type DeviceWithFeatures,
  isVersionInRanges,
  readEntry,
} from './featureRules';
import { hasUnlockPeriod } from './unlockPeriod';

const checkShareUserFlag = (flag: 'ShowShareUserButton' | 'OnlyAdminCanShareUser') =>
  readEntry(
    'ShareUser',
    (entry, firmware) => !!entry?.[flag] && isVersionInRanges(firmware, entry.SupportVersions),
  );

const checkIsWebPage = (code: 'Otp' | 'RemoteUnlock') =>
  readEntry(code, (entry) => entry?.Implementation === 'H5');

const checkNeedsKeepAlive = (code: 'ShareUser' | 'UpdateUserPassword' | 'CustomTheme') =>
  readEntry('MandatoryKeepAlive', (entry) => !!entry?.CodeList?.includes(code));

/**
 * Read as properties, e.g. `card.supportWearKey`. The first result is cached. `checkListed` is true if the
 * device's profile lists the feature, `checkFirmware` only if the device's firmware supports it too.
 */
export const featureFields = {
  // Keys and users
  supportWearKey: checkListed('SmartWearUnlock'),
  supportFingerKey: checkListed('FingerUnlock'),
  supportFingerVeinKey: checkListed('FingerVeinUnlock'),
  supportFaceUnlock: checkListed('FaceUnlock'),
  supportPalmUnlock: checkListed('PalmUnlock'),
  supportShareUser: checkFirmware('ShareUser'),
  supportShowShareUserButton: checkShareUserFlag('ShowShareUserButton'),
  onlyAdminCanShareUser: checkShareUserFlag('OnlyAdminCanShareUser'),
  supportUpdateUserPassword: checkFirmware('UpdateUserPassword'),
  /** False only if the entry forbids the deletion and has version ranges that include the firmware. */
  canDeleteAdminPassword: readEntry('UpdateUserPassword', (entry, firmware) =>
    entry?.SupportVersions?.length && isVersionInRanges(firmware, entry.SupportVersions)
      ? (entry.CanDeleteAdminPassword ?? true)
      : true,
  ),
  supportRemoteDualPwd: checkFirmware('RemoteDualPwd'),
  supportUnlockPeriod: readEntry('SupportUnlockPeriod', hasUnlockPeriod),
  /** The kinds of keys that a BJ6 lock accepts, with their names. */
  supportBJ6AuthTypeList: readEntry('BJ6Solution', (entry) => entry?.AuthTypeList ?? []),

  // Power, and features that need the lock to be awake
  supportBackupBattery: checkFirmware('BackupBattery'),
  supportBatteryDisplayRule: checkListed('SupportBatteryDisplayRule'),
  supportPowerSave: checkFirmware('SupportPowerSave'),
  supportKeepAlive: checkListed('KeepAlive'),
  shareUserNeedDeviceKeepAlive: checkNeedsKeepAlive('ShareUser'),
  updateUserPasswordNeedDeviceKeepAlive: checkNeedsKeepAlive('UpdateUserPassword'),
  customThemeNeedDeviceKeepAlive: checkNeedsKeepAlive('CustomTheme'),

  // Other features
  supportDeviceDynamic: checkListed('DeviceDynamic'),
  supportRemoteParameterSet: checkListed('RemoteParameterSet'),
  remoteParameterSetVersion: readEntry('RemoteParameterSet', (entry) => entry?.Version || 1),
  supportH5TempPwd: checkIsWebPage('Otp'),
  supportH5Video: checkIsWebPage('RemoteUnlock'),
  supportVoiceMessage: checkFirmware('VoiceMessage'),
  supportWechatVoIP: checkFirmware('SupportWechatVoIP'),
  supportBuyServices: checkListed('SupportBuyServices'),
  supportAIButler: checkFirmware('AIButler'),
  supportAdminSetTheme: checkFirmware('SupportAdminSetTheme'),
  supportGifTheme: readEntry('CustomTheme', (entry, firmware) => {
    const gif = entry?.ThemeType?.gif;
    return gif !== undefined && isVersionInRanges(firmware, gif.SupportVersions);
  }),
  /** Protocol for adding the device. Empty if the profile doesn't list the feature. */
  supportBindMode: readEntry('SupportBindMode', (entry) => (entry ? entry.Local : '')),

  // Hardware variants of General locks
  isPRW7Solution: readEntry('ArchitectureType', (entry) => entry?.SubSolution === 'PRW7'),
  isBJ6Solution: checkListed('BJ6Solution'),
};

/** Called as methods. The first result is cached, even if later calls pass another version. */
export const cachedFeatureMethods = {
  isSupportCustomTheme: checkKnownFirmware('CustomTheme'),
  isSupportLockUserRole: checkKnownFirmware('LockUserRole'),
  isSupportUploadTheme: checkKnownFirmware('UploadTheme'),
  isSupportScreenFillLight: checkGivenVersion('ScreenFillLight'),
  isSupportUnifiedFreezeAlarm: checkGivenVersion('UnifiedFreezeAlarm'),
  isSupportUpdateLockUserName: checkGivenVersion('SupportUpdateLockUserName'),
};

/** Called as methods. Not cached. */
export const featureMethods = {
  screenFillLightDefaultValue: readEntry(
    'ScreenFillLight',
    (entry) => entry?.DefaultValue ?? false,
  ),
  getOptRecordShowPicture: (device: DeviceWithFeatures, type: number) =>
    readEntry(
      'DeviceDynamic',
      (entry) => !!entry?.ShowPicOperationRecordType?.includes(type),
    )(device),

  // Sanitizers. Callers pass the version that the device reports.
  isSupportGlobalization: checkMinVersion('GlobalizationList'),
  isSupportWireControlMode: checkMinVersion('SupportWireControl'),
  isSupportSetSleepModeTime: checkMinVersion('SetSleepModeTime'),
  isSupportSetShutdownTime: checkMinVersion('SetShutdownTime'),
  isSupportSetPowerUpState: checkMinVersion('SetPowerUpState'),
  /** True if disinfection has its own settings screen. */
  indepDispDisinfect: checkOptionalVersion('IndepDispDisinfect'),
  supportVoiceAssistant: checkOptionalVersion('SupportVoiceAssistant'),
};
