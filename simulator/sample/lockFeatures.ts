import type { Feature, FeatureCode } from '@orsel/devices/profiles/FeaturesProfile';
import type { LockAddMethod } from './addGuides';
import type { LockModel } from './lockModels';
import { localisedFields, type Translations, translations } from './translations';

const simpleFeatures = (...codes: FeatureCode[]): Feature[] => codes.map((Code) => ({ Code }));
const since = (MinVersion: string) => [{ MinVersion, MaxVersion: '' }];

/** The protocol of each main feature (`Local` in the profile). It depends on how the lock is added. */
const protocols: Record<LockAddMethod, Partial<Record<FeatureCode, string>>> = {
  TLSoftAP: { RemoteUnlock: 'RemoteUnlockD1', Otp: 'OtpD1', UserManage: 'UserManageD1' },
  TLNormalKeyboardBle: {
    BleUnlock: 'BleUnlockNormal',
    RemoteUnlock: 'RemoteUnlockNormal',
    Otp: 'OtpTL',
    UserManage: 'UserManageNormal',
    BleManage: 'BleManageNormal',
  },
  TLScreenBle: {
    BleUnlock: 'BleUnlockNormal',
    RemoteUnlock: 'RemoteUnlockNormal',
    Otp: 'OtpTL',
    UserManage: 'UserManageNormal',
  },
  TLD6KeyboardBle: {
    BleUnlock: 'BleUnlockD6KeyboardBle',
    RemoteUnlock: 'RemoteUnlockD6KeyboardBle',
    Otp: 'OtpTL',
    UserManage: 'UserManageD6KeyboardBle',
    BleManage: 'BleManageD6KeyboardBle',
  },
  TLKeyboardSoftAP: {
    RemoteUnlock: 'RemoteUnlockKeyboardSoftAP',
    Otp: 'OtpTL',
    UserManage: 'UserManageKeyboardSoftAP',
    BleManage: 'BleManageKeyboardSoftAP',
  },
  TLScanQR: {
    RemoteUnlock: 'RemoteUnlockD6ScanQR',
    Otp: 'OtpTL',
    UserManage: 'UserManageD6ScanQR',
  },
  GeneralScanQR: {
    RemoteUnlock: 'RemoteUnlockGeneralScanQR',
    Otp: 'OtpGeneral',
    UserManage: 'UserManageGeneralScanQR',
  },
};

const featuresThatNeedKeepAlive: Feature = {
  Code: 'MandatoryKeepAlive',
  CodeList: ['ShareUser', 'UpdateUserPassword', 'CustomTheme'],
};

const themes: Feature[] = [
  { Code: 'CustomTheme', ThemeType: { gif: { SupportVersions: since('1.4.0') } } },
  { Code: 'UploadTheme', ThemeInfo: { Width: 480, Height: 854, SplitCount: 2 } },
  ...simpleFeatures('SupportAdminSetTheme'),
];

/** Records of type 0 (unlocked) have a picture. */
const visitorPictures: Feature = {
  Code: 'DeviceDynamic',
  ShowPicOperationRecordType: [0],
  Items: [{ Code: 'CatEyeCaptureRecord' }],
};

const services: Feature = {
  Code: 'SupportBuyServices',
  Items: [
    {
      Code: 'BuyVisualIntercomService',
      serviceType: 1,
      ...localisedFields(
        'ServiceTypeTitle',
        translations('Video intercom', '可视对讲服务', '可視對講服務'),
      ),
    },
    {
      Code: 'BuyRollingCloudStorageService',
      serviceType: 2,
      ...localisedFields(
        'ServiceTypeTitle',
        translations('Cloud storage', '云存储服务', '雲端儲存服務'),
      ),
    },
  ],
};

const shareByAdminOnly = (OnlyAdminCanShareUser: boolean): Feature => ({
  Code: 'ShareUser',
  ShowShareUserButton: true,
  OnlyAdminCanShareUser,
});

const remoteSwitch = (Code: string, OptType: number, name: Translations) => ({
  Code,
  OptType,
  OptMode: 'Switch',
  ...localisedFields('Desc', name),
  DefaultVal: '0',
  ValRegExp: '^[01]$',
});

const generalLockFeatures = simpleFeatures(
  'WIFI',
  'KeepAlive',
  'RemoteOpt',
  'RemoteVideo',
  'VideoRemoteLook',
  'UnifiedFreezeAlarm',
  'LockUserRole',
  'SupportUpdateLockUserName',
);

const featuresByModel: Record<string, Feature[]> = {
  F8C: simpleFeatures(
    'CPUCardUnlock',
    'ICCardUnlock',
    'VCardUnlock',
    'SmartWearUnlock',
    'DoorCloseCheck',
  ),
  H6R: simpleFeatures('ICCardUnlock', 'ChangeVolume', 'DoorCloseCheck'),
  'F8/F8H/F8H Pro': [
    ...simpleFeatures('CPUCardUnlock', 'ICCardUnlock'),
    { Code: 'HuaWeiWalletUnlock', MinVersion: '1.26.0' },
  ],
  Z6R: [
    ...simpleFeatures('ICCardUnlock', 'VCardUnlock', 'ChangeVolume', 'DoorCloseCheck'),
    { Code: 'HuaWeiWalletUnlock', MinVersion: '1.0.0' },
  ],
  U3R: simpleFeatures('CatEyeCapture', 'FaceUnlock'),
  'U3M+': [
    ...generalLockFeatures,
    { Code: 'DeviceDynamic', ShowPicOperationRecordType: [0] },
    {
      Code: 'RemoteSet',
      Items: [
        remoteSwitch(
          'VideoRemoteLook',
          0,
          translations('Remote monitoring', '远程实时监控', '遠端實時監控'),
        ),
        remoteSwitch('DoorbellLight', 1, translations('Doorbell light', '门铃灯', '門鈴燈')),
      ],
    },
    {
      Code: 'SupportBatteryDisplayRule',
      Items: [
        { lessOrEqual: 10, iconKey: 'Level_0', text: '', color: '#F93030' },
        { greater: 10, lessOrEqual: 50, iconKey: 'Level_40', text: '', color: 'black' },
        { greater: 50, iconKey: 'Level_100', text: '', color: 'black' },
      ],
    },
  ],
  H1R: [
    ...generalLockFeatures,
    // Records of unlocking (0) and of changed keys (18) have a picture.
    { Code: 'DeviceDynamic', ShowPicOperationRecordType: [0, 18] },
    { Code: 'RemoteParameterSet', Version: 1 },
    ...simpleFeatures('BackupBattery', 'SystemSetting'),
    {
      Code: 'BJ6Solution',
      AuthTypeList: [
        { authType: 1, ...localisedFields('name', translations('Room card', '房卡')) },
        { authType: 2, ...localisedFields('name', translations('Fingerprint', '指纹', '指紋')) },
      ],
    },
  ],
  Z3R: [
    ...generalLockFeatures,
    ...themes,
    visitorPictures,
    { Code: 'RemoteParameterSet', Version: 1 },
    { Code: 'ScreenFillLight', DefaultValue: true },
    ...simpleFeatures('FingerVeinUnlock', 'FaceUnlock', 'PalmUnlock', 'BackupBattery'),
    ...simpleFeatures('ElectronicReverseLock', 'SystemArmed', 'ChildLock', 'SupportUnlockPeriod'),
    ...simpleFeatures('UpdateUserPassword', 'VoiceMessage', 'SystemSetting', 'VolumeSetting'),
    services,
    shareByAdminOnly(false),
    featuresThatNeedKeepAlive,
  ],
  W7: [
    ...generalLockFeatures,
    ...themes,
    // A hardware variant of General locks.
    { Code: 'ArchitectureType', SubSolution: 'PRW7' },
    visitorPictures,
    { Code: 'RemoteParameterSet', Version: 2 },
    { Code: 'UpdateUserPassword', SupportVersions: since('1.0.0'), CanDeleteAdminPassword: false },
    ...simpleFeatures('FaceUnlock', 'PalmUnlock', 'BackupBattery', 'OneKeyCare', 'MainLockState'),
    ...simpleFeatures(
      'RemoteDualPwd',
      'SupportPowerSave',
      'VoiceMessage',
      'AIButler',
      'SystemSetting',
    ),
    services,
    shareByAdminOnly(true),
    featuresThatNeedKeepAlive,
  ],
};

/**
 * On these models, temporary passwords (`Otp`) and door video (`RemoteUnlock`) are web pages of the platform.
 */
const modelsWithWebPages = ['W7'];

export function lockFeatures({ model, addMethod }: LockModel): Feature[] {
  const implementation = modelsWithWebPages.includes(model) ? { Implementation: 'H5' } : {};
  const mainFeatures = Object.entries(protocols[addMethod]).map(([Code, Local]) => ({
    Code: Code as FeatureCode,
    Local,
    ...(Code === 'Otp' || Code === 'RemoteUnlock' ? implementation : {}),
  }));
  return [
    ...simpleFeatures('UserList', 'KeyList', 'LogUpload', 'Online', 'Battery', 'Name'),
    ...simpleFeatures('PwdUnlock', 'FingerUnlock'),
    ...mainFeatures,
    ...(featuresByModel[model] ?? []),
  ];
}
