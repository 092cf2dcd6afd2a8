import { stringEnum } from './stringEnum';

/** Names and values used in device profiles. */
export const deviceProfile = {
  /** Where a device card was loaded from: the local database or the cloud. */
  CARD_DEVICE_INFO_MODEL_SOURCE_TYPE: { REALM: 0, SERVER: 1 },

  DEVICE_PROFILE: {
    Category: stringEnum('Smartlock', 'Sanitizer', 'SmartDoor'),
    Interface: { Tolvin: 'Tolvin', D1: 'D1', General: 'General', Sanitizer: 'Dunmarch' },
    DeviceModel: {
      Tolvin_B3: 'B3',
      Tolvin_D9: 'D9',
      Tolvin_F8C: 'F8C',
      Tolvin_F8SERIES: 'F8/F8H/F8H Pro',
      Tolvin_Z6R: 'Z6R',
      Tolvin_L7L7X: 'L7/L7X',
      Tolvin_U8: 'U8',
      Tolvin_P1R: 'P1R',
      General_Z3R: 'Z3R',
      General_W7: 'W7',
      Tolvin_H6R: 'H6R',
      // Sanitizers
      R_M3: 'R-M3',
      R_M3d: 'R-M3d',
      R_M3Ultra: 'R-M3 Ultra',
    },
    ManufacturerName: {
      Tolvin: 'Tolvin Smart Technology Co., Ltd.',
      Dunmarch: 'Dunmarch Environmental Technology Co., Ltd.',
    },
    /**
     * How the user adds a device of the model. TL: Tolvin. D6: a VKM lock. SoftAP: through the lock's
     * hotspot.
     */
    AddMethod: stringEnum(
      'TLSoftAP',
      'TLD6KeyboardBle',
      'TLNormalKeyboardBle',
      'TLScreenBle',
      'TLScanQR',
      'GeneralScanQR',
      'TLKeyboardSoftAP',
      'ScanQR',
      'ScanBle',
    ),
    BindCodeInputType: stringEnum('Auto'),
    Icon: stringEnum('DeviceAddIcon', 'AddGuideIcon', 'AuthPhoneIcon'),
    // Localized fields. The locale is appended, as in `BrandName_zhCN`.
    ProductName: 'ProductName',
    CategoryName: 'CategoryName',
    BrandName: 'BrandName',
    ProductManualURL: 'ProductManualURL',
    HotLine: 'HotLine',
    Email: 'Email',
    ManufacturerNameKey: 'ManufacturerName',
    /** Pictures and text for the first step of adding a device. */
    AddGuide: stringEnum('AuthIcons', 'AuthText'),
    // Fields with the URLs of the model's other profiles
    FeaturesProfile: 'FeaturesProfile',
    UIProfile: 'UIProfile',
  },
} as const;
