import {
  byAnyVersion,
  byFirmware,
  byKnownFirmware,
  byVersion,
  type DeviceWithFeatures,
  fits,
  present,
  sinceVersion,
  told,
} from './featureRules';
import { hasUnlockPeriod } from './unlockPeriod';

/** A flag that counts only where the entry has no ranges, or one that holds the firmware. */
const flagOfSharing = (flag: 'ShowShareUserButton' | 'OnlyAdminCanShareUser') =>
  told('ShareUser', (entry, firmware) => !!entry?.[flag] && fits(firmware, entry.SupportVersions));

const isWebPage = (code: 'Otp' | 'RemoteUnlock') =>
  told(code, (entry) => entry?.Implementation === 'H5');

const needsKeepAlive = (code: 'ShareUser' | 'UpdateUserPassword' | 'CustomTheme') =>
  told('MandatoryKeepAlive', (entry) => !!entry?.CodeList?.includes(code));

/** Read like fields: `card.supportWearKey`. The first answer is kept. */
export const featureFields = {
  // Keys and users
  supportWearKey: present('SmartWearUnlock'),
  supportFingerKey: present('FingerUnlock'),
  supportFingerVeinKey: present('FingerVeinUnlock'),
  supportFaceUnlock: present('FaceUnlock'),
  supportPalmUnlock: present('PalmUnlock'),
  supportShareUser: byFirmware('ShareUser'),
  supportShowShareUserButton: flagOfSharing('ShowShareUserButton'),
  onlyAdminCanShareUser: flagOfSharing('OnlyAdminCanShareUser'),
  supportUpdateUserPassword: byFirmware('UpdateUserPassword'),
  /** Only a range that holds the firmware can forbid it. */
  canDeleteAdminPassword: told('UpdateUserPassword', (entry, firmware) =>
    entry?.SupportVersions?.length && fits(firmware, entry.SupportVersions)
      ? (entry.CanDeleteAdminPassword ?? true)
      : true,
  ),
  supportRemoteDualPwd: byFirmware('RemoteDualPwd'),
  supportUnlockPeriod: told('SupportUnlockPeriod', hasUnlockPeriod),
  supportBJ6AuthTypeList: told('BJ6Solution', (entry) => entry?.AuthTypeList ?? []),

  // Power, and what the lock must be kept awake for
  supportBackupBattery: byFirmware('BackupBattery'),
  supportBatteryDisplayRule: present('SupportBatteryDisplayRule'),
  supportPowerSave: byFirmware('SupportPowerSave'),
  supportKeepAlive: present('KeepAlive'),
  shareUserNeedDeviceKeepAlive: needsKeepAlive('ShareUser'),
  updateUserPasswordNeedDeviceKeepAlive: needsKeepAlive('UpdateUserPassword'),
  customThemeNeedDeviceKeepAlive: needsKeepAlive('CustomTheme'),

  // What the screens offer
  supportDeviceDynamic: present('DeviceDynamic'),
  supportRemoteParameterSet: present('RemoteParameterSet'),
  remoteParameterSetVersion: told('RemoteParameterSet', (entry) => entry?.Version || 1),
  supportH5TempPwd: isWebPage('Otp'),
  supportH5Video: isWebPage('RemoteUnlock'),
  supportVoiceMessage: byFirmware('VoiceMessage'),
  supportWechatVoIP: byFirmware('SupportWechatVoIP'),
  supportBuyServices: present('SupportBuyServices'),
  supportAIButler: byFirmware('AIButler'),
  supportAdminSetTheme: byFirmware('SupportAdminSetTheme'),
  supportGifTheme: told('CustomTheme', (entry, firmware) => {
    const gif = entry?.ThemeType?.gif;
    return gif !== undefined && fits(firmware, gif.SupportVersions);
  }),
  supportBindMode: told('SupportBindMode', (entry) => (entry ? entry.Local : '')),

  // Variants of General locks
  isPRW7Solution: told('ArchitectureType', (entry) => entry?.SubSolution === 'PRW7'),
  isBJ6Solution: present('BJ6Solution'),
};

/** Asked like methods, and the first answer is kept, whatever version a later caller names. */
export const keptFeatureMethods = {
  isSupportCustomTheme: byKnownFirmware('CustomTheme'),
  isSupportLockUserRole: byKnownFirmware('LockUserRole'),
  isSupportUploadTheme: byKnownFirmware('UploadTheme'),
  isSupportScreenFillLight: byVersion('ScreenFillLight'),
  isSupportUnifiedFreezeAlarm: byVersion('UnifiedFreezeAlarm'),
  isSupportUpdateLockUserName: byVersion('SupportUpdateLockUserName'),
};

/** Asked like methods, and answered anew each time. */
export const featureMethods = {
  screenFillLightDefaultValue: told('ScreenFillLight', (entry) => entry?.DefaultValue ?? false),
  /** `type` is that of an operation record. */
  getOptRecordShowPicture: (device: DeviceWithFeatures, type: number) =>
    told('DeviceDynamic', (entry) => !!entry?.ShowPicOperationRecordType?.includes(type))(device),

  // Of sanitizers, by the version that the device itself reports
  isSupportGlobalization: sinceVersion('GlobalizationList'),
  isSupportWireControlMode: sinceVersion('SupportWireControl'),
  isSupportSetSleepModeTime: sinceVersion('SetSleepModeTime'),
  isSupportSetShutdownTime: sinceVersion('SetShutdownTime'),
  isSupportSetPowerUpState: sinceVersion('SetPowerUpState'),
  indepDispDisinfect: byAnyVersion('IndepDispDisinfect'),
  supportVoiceAssistant: byAnyVersion('SupportVoiceAssistant'),
};
