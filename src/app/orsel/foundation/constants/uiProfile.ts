import { stringEnum } from './stringEnum';

/** Names used in UI profiles, which define the card and the screen of a device model. */
export const uiProfile = {
  UI_PROFILE: {
    DeviceHomeCard: {
      Type: stringEnum('DeviceHomeCard', 'DeviceHomeCardD1'),
      DeviceLogoIcon: 'DeviceLogoIcon',
    },
    DeviceDetail: {
      Category: {
        ...stringEnum(
          'DeviceLogoContainer',
          'AdsContainer',
          'DeviceStatusContainer',
          'RemoteUnlockContainer',
          'OtpContainer',
          'UserManageContainer',
          'VideoRemoteLookContainer',
          'RemoteSetContainer',
          'LogContainer',
          'RemoteOptContainer',
          'RemoteVideoContainer',
          'CustomThemeContainer',
          'DeviceFeaturesStatusContainer',
          'DeviceFeatureContainer',
          'SupportBuyServicesContainer',
          'BrandLogoContainer',
          'DeviceDetectionContainer',
          'EpidemicPreventionAndPurificationContainer',
          'AirDisinfectionContainer',
          'AirDetectionContainer',
          'HazeRemovalContainer',
          'ScreenSwitchContainer',
          'ShareUsersContainer',
          'SettingContainer',
          'SetCleanTimeContainer',
          'SetAutoDisinfectionTimeContainer',
          'OTAContainer',
          'StandardModeContainer',
          'StrongModeContainer',
          'WorkIndicatingLampContainer',
          'LongActingModeContainer',
          'AccessoryDetectionContainer',
          'L5TableScreenSwitchContainer',
        ),
        /** Locks and sanitizers use the same name for this container. */
        SanitizerDeviceStatusContainer: 'DeviceStatusContainer',
      },
      DetectionType: stringEnum('CO2Detection', 'TVOCDetection', 'CH2ODetection', 'StrainerState'),
      size: stringEnum('SMALL', 'MIDDLE', 'LARGE'),
      /** Titles on the older lock screen. */
      titleMatch: {
        RemoteUnlockContainer: '远程开锁',
        UserManageContainer: '用户管理',
        OtpContainer: '临时密码',
        VideoRemoteLookContainer: '远程查看',
        RemoteSetContainer: '远程设置',
        RemoteOptContainer: '远程操作',
        EpidemicPreventionAndPurificationContainer: '防疫净化',
        AirDisinfectionContainer: '空气消毒',
        AirDetectionContainer: '空气监测',
        ScreenSwitchContainer: '息屏',
        ShareUsersContainer: '用户管理',
        SettingContainer: '设置',
      },
      /** Feature that an item of a container opens. */
      Code: stringEnum(
        'RemoteUnlock',
        'Otp',
        'UserManage',
        'RemoteOpt',
        'RemoteVideo',
        'CustomTheme',
        'SupportBuyServices',
        'ModeSwitch',
        'ScreenSwitch',
        'ShareUsers',
        'Setting',
        'WorkIndicatingLamp',
        'SetNetwork',
        'FanCtrl',
        'SleepCtrl',
        'L5TableScreenSwitch',
      ),
    },
    /** Types of card keys that users can add in management mode. */
    BleManage: {
      AuthKey: { Category: stringEnum('HuaWeiWallet', 'CPUCard', 'ICCard', 'VCard', 'SmartWear') },
    },
    /** This part of the profile needs no constants. */
    RemoteGuide: {},
  },
} as const;
