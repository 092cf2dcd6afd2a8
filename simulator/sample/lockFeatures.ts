import type { Feature, FeatureCode } from '@orsel/devices/profiles/FeaturesProfile';
import type { LockAddMethod } from './addGuides';
import type { LockModel } from './lockModels';
import { localisedFields, type Translations, translations } from './translations';

const plain = (...codes: FeatureCode[]): Feature[] => codes.map((Code) => ({ Code }));
const since = (MinVersion: string) => [{ MinVersion, MaxVersion: '' }];

/** The protocols that carry the main features depend on the road by which a lock is added. */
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

const keepAliveNeeded: Feature = {
  Code: 'MandatoryKeepAlive',
  CodeList: ['ShareUser', 'UpdateUserPassword', 'CustomTheme'],
};

const themes: Feature[] = [
  { Code: 'CustomTheme', ThemeType: { gif: { SupportVersions: since('1.4.0') } } },
  { Code: 'UploadTheme', ThemeInfo: { Width: 480, Height: 854, SplitCount: 2 } },
  ...plain('SupportAdminSetTheme'),
];

/** The lock keeps what its camera sees when somebody rings. */
const withCamera: Feature = {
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

/** Who may share: everybody who sees the button, or the administrator alone. */
const share = (OnlyAdminCanShareUser: boolean): Feature => ({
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

const general = plain(
  'WIFI',
  'KeepAlive',
  'RemoteOpt',
  'RemoteVideo',
  'VideoRemoteLook',
  'UnifiedFreezeAlarm',
  'LockUserRole',
  'SupportUpdateLockUserName',
);

/** What a model can do beyond the others of its kind. */
const ownFeatures: Record<string, Feature[]> = {
  F8C: plain('CPUCardUnlock', 'ICCardUnlock', 'VCardUnlock', 'SmartWearUnlock', 'DoorCloseCheck'),
  H6R: plain('ICCardUnlock', 'ChangeVolume', 'DoorCloseCheck'),
  'F8/F8H/F8H Pro': [
    ...plain('CPUCardUnlock', 'ICCardUnlock'),
    { Code: 'HuaWeiWalletUnlock', MinVersion: '1.26.0' },
  ],
  Z6R: [
    ...plain('ICCardUnlock', 'VCardUnlock', 'ChangeVolume', 'DoorCloseCheck'),
    { Code: 'HuaWeiWalletUnlock', MinVersion: '1.0.0' },
  ],
  U3R: plain('CatEyeCapture', 'FaceUnlock'),
  'U3M+': [
    ...general,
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
    ...general,
    { Code: 'DeviceDynamic', ShowPicOperationRecordType: [0, 18] },
    { Code: 'RemoteParameterSet', Version: 1 },
    { Code: 'BackupBattery' },
    {
      Code: 'BJ6Solution',
      AuthTypeList: [
        { authType: 1, ...localisedFields('name', translations('Room card', '房卡')) },
        { authType: 2, ...localisedFields('name', translations('Fingerprint', '指纹', '指紋')) },
      ],
    },
  ],
  Z3R: [
    ...general,
    ...themes,
    withCamera,
    { Code: 'RemoteParameterSet', Version: 1 },
    { Code: 'ScreenFillLight', DefaultValue: true },
    ...plain('FingerVeinUnlock', 'FaceUnlock', 'PalmUnlock', 'BackupBattery'),
    ...plain('ElectronicReverseLock', 'SystemArmed', 'ChildLock', 'SupportUnlockPeriod'),
    ...plain('UpdateUserPassword', 'VoiceMessage', 'SystemSetting', 'VolumeSetting'),
    services,
    share(false),
    keepAliveNeeded,
  ],
  W7: [
    ...general,
    ...themes,
    { Code: 'ArchitectureType', SubSolution: 'PRW7' },
    withCamera,
    { Code: 'RemoteParameterSet', Version: 2 },
    { Code: 'UpdateUserPassword', SupportVersions: since('1.0.0'), CanDeleteAdminPassword: false },
    ...plain('FaceUnlock', 'PalmUnlock', 'BackupBattery', 'OneKeyCare', 'MainLockState'),
    ...plain('RemoteDualPwd', 'SupportPowerSave', 'VoiceMessage', 'AIButler', 'SystemSetting'),
    services,
    share(true),
    keepAliveNeeded,
  ],
};

/** Models whose temporary passwords and video are pages of the platform. */
const withWebPages = ['W7'];

/** The features profile of a lock model. */
export function lockFeatures({ model, addMethod }: LockModel): Feature[] {
  const web = withWebPages.includes(model) ? { Implementation: 'H5' } : {};
  const carried = Object.entries(protocols[addMethod]).map(([Code, Local]) => ({
    Code: Code as FeatureCode,
    Local,
    ...(Code === 'Otp' || Code === 'RemoteUnlock' ? web : {}),
  }));
  return [
    ...plain('UserList', 'KeyList', 'LogUpload', 'Online', 'Battery', 'Name'),
    ...plain('PwdUnlock', 'FingerUnlock'),
    ...carried,
    ...(ownFeatures[model] ?? []),
  ];
}
