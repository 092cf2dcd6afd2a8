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

/** A flag that counts only where the entry has no ranges, or one that holds the firmware. */
const flagOfSharing = (flag: 'ShowShareUserButton' | 'OnlyAdminCanShareUser') =>
  readEntry(
    'ShareUser',
    (entry, firmware) => !!entry?.[flag] && isVersionInRanges(firmware, entry.SupportVersions),
  );

const isWebPage = (code: 'Otp' | 'RemoteUnlock') =>
  readEntry(code, (entry) => entry?.Implementation === 'H5');

const needsKeepAlive = (code: 'ShareUser' | 'UpdateUserPassword' | 'CustomTheme') =>
  readEntry('MandatoryKeepAlive', (entry) => !!entry?.CodeList?.includes(code));

/** Read like fields: `card.supportWearKey`. The first answer is kept. */
export const featureFields = {
  // Keys and users
  supportWearKey: checkListed('SmartWearUnlock'),
  supportFingerKey: checkListed('FingerUnlock'),
  supportFingerVeinKey: checkListed('FingerVeinUnlock'),
  supportFaceUnlock: checkListed('FaceUnlock'),
  supportPalmUnlock: checkListed('PalmUnlock'),
  supportShareUser: checkFirmware('ShareUser'),
  supportShowShareUserButton: flagOfSharing('ShowShareUserButton'),
  onlyAdminCanShareUser: flagOfSharing('OnlyAdminCanShareUser'),
  supportUpdateUserPassword: checkFirmware('UpdateUserPassword'),
  /** Only a range that holds the firmware can forbid it. */
  canDeleteAdminPassword: readEntry('UpdateUserPassword', (entry, firmware) =>
    entry?.SupportVersions?.length && isVersionInRanges(firmware, entry.SupportVersions)
      ? (entry.CanDeleteAdminPassword ?? true)
      : true,
  ),
  supportRemoteDualPwd: checkFirmware('RemoteDualPwd'),
  supportUnlockPeriod: readEntry('SupportUnlockPeriod', hasUnlockPeriod),
  supportBJ6AuthTypeList: readEntry('BJ6Solution', (entry) => entry?.AuthTypeList ?? []),

  // Power, and what the lock must be kept awake for
  supportBackupBattery: checkFirmware('BackupBattery'),
  supportBatteryDisplayRule: checkListed('SupportBatteryDisplayRule'),
  supportPowerSave: checkFirmware('SupportPowerSave'),
  supportKeepAlive: checkListed('KeepAlive'),
  shareUserNeedDeviceKeepAlive: needsKeepAlive('ShareUser'),
  updateUserPasswordNeedDeviceKeepAlive: needsKeepAlive('UpdateUserPassword'),
  customThemeNeedDeviceKeepAlive: needsKeepAlive('CustomTheme'),

  // What the screens offer
  supportDeviceDynamic: checkListed('DeviceDynamic'),
  supportRemoteParameterSet: checkListed('RemoteParameterSet'),
  remoteParameterSetVersion: readEntry('RemoteParameterSet', (entry) => entry?.Version || 1),
  supportH5TempPwd: isWebPage('Otp'),
  supportH5Video: isWebPage('RemoteUnlock'),
  supportVoiceMessage: checkFirmware('VoiceMessage'),
  supportWechatVoIP: checkFirmware('SupportWechatVoIP'),
  supportBuyServices: checkListed('SupportBuyServices'),
  supportAIButler: checkFirmware('AIButler'),
  supportAdminSetTheme: checkFirmware('SupportAdminSetTheme'),
  supportGifTheme: readEntry('CustomTheme', (entry, firmware) => {
    const gif = entry?.ThemeType?.gif;
    return gif !== undefined && isVersionInRanges(firmware, gif.SupportVersions);
  }),
  supportBindMode: readEntry('SupportBindMode', (entry) => (entry ? entry.Local : '')),

  // Variants of General locks
  isPRW7Solution: readEntry('ArchitectureType', (entry) => entry?.SubSolution === 'PRW7'),
  isBJ6Solution: checkListed('BJ6Solution'),
};

/** Asked like methods, and the first answer is kept, whatever version a later caller names. */
export const cachedFeatureMethods = {
  isSupportCustomTheme: checkKnownFirmware('CustomTheme'),
  isSupportLockUserRole: checkKnownFirmware('LockUserRole'),
  isSupportUploadTheme: checkKnownFirmware('UploadTheme'),
  isSupportScreenFillLight: checkGivenVersion('ScreenFillLight'),
  isSupportUnifiedFreezeAlarm: checkGivenVersion('UnifiedFreezeAlarm'),
  isSupportUpdateLockUserName: checkGivenVersion('SupportUpdateLockUserName'),
};

/** Asked like methods, and answered anew each time. */
export const featureMethods = {
  screenFillLightDefaultValue: readEntry(
    'ScreenFillLight',
    (entry) => entry?.DefaultValue ?? false,
  ),
  /** `type` is that of an operation record. */
  getOptRecordShowPicture: (device: DeviceWithFeatures, type: number) =>
    readEntry(
      'DeviceDynamic',
      (entry) => !!entry?.ShowPicOperationRecordType?.includes(type),
    )(device),

  // Of sanitizers, by the version that the device itself reports
  isSupportGlobalization: checkMinVersion('GlobalizationList'),
  isSupportWireControlMode: checkMinVersion('SupportWireControl'),
  isSupportSetSleepModeTime: checkMinVersion('SetSleepModeTime'),
  isSupportSetShutdownTime: checkMinVersion('SetShutdownTime'),
  isSupportSetPowerUpState: checkMinVersion('SetPowerUpState'),
  indepDispDisinfect: checkOptionalVersion('IndepDispDisinfect'),
  supportVoiceAssistant: checkOptionalVersion('SupportVoiceAssistant'),
};
