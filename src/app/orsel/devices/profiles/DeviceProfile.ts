import type { deviceProfile } from '@orsel/foundation/constants/deviceProfile';
import type { LocalizedFields } from './LocalizedFields';

type Constants = (typeof deviceProfile)['DEVICE_PROFILE'];
export type DeviceCategory = keyof Constants['Category'];
export type AddMethod = keyof Constants['AddMethod'];

/**
 * The platform's description of a device model, from the catalogue or from the model's own document. Any
 * field may be missing.
 */
export interface DeviceProfile
  extends LocalizedFields<
    | 'CategoryName'
    | 'ProductName'
    | 'BrandName'
    | 'ManufacturerName'
    | 'ProductManualURL'
    | 'HotLine'
    | 'Email'
  > {
  readonly Category?: DeviceCategory;
  /** Family of the model, such as "General". */
  readonly Interface?: string;
  /** Model code, or several codes separated by slashes. */
  readonly DeviceModel?: string;
  readonly DisplayDeviceModel?: string;
  /** Hardware code of a lock, shown in its information. */
  readonly DeviceStructure?: string;
  readonly DeviceVersionCode?: string;
  readonly ManufacturerURL?: string;
  readonly WeChatPublicAccount?: string;
  /** For locks. Sanitizers use `HotLine`. */
  readonly ServiceHotline?: string;

  readonly AddMethod?: AddMethod;
  /** Minimum app version to add or open a device. `ShowMinAppVersion` is the minimum to list the model. */
  readonly MinAppVersion?: string;
  readonly ShowMinAppVersion?: string;
  readonly Resources?: ModelResources;

  /** URLs of the model's profiles. */
  readonly FeaturesProfile?: string;
  readonly UIProfile?: string;

  // The app finds a device's model by comparing these fields with a scanned code, a serial number or a nearby
  // device.
  readonly subMF?: string;
  readonly subBrand?: string;
  readonly subModel?: string;
  readonly manufacturerId?: string;
  readonly deviceClassId?: string;
  readonly deviceSubclassId?: string;
  readonly deviceModelId?: string;
  readonly SNPrefix?: string;
  /** Prefix of the name of the lock's hotspot. */
  readonly SoftApWifiName?: string;
  /** `BleMark` and `BleManufacturerId` are for finding new sanitizers over Bluetooth. */
  readonly BleMark?: string;
  readonly BleManufacturerId?: string;
  /** For connecting to a sanitizer that the user already has. */
  readonly advInfo?: BleDescription;

  /** "Auto" = the app fills in the binding code. */
  readonly BindCodeInputType?: string;
}

export type Catalogue = readonly DeviceProfile[];

/** All pictures are URLs. */
interface ModelResources extends LocalizedFields<'DeviceAddIcon'> {
  /** Shown while a lock adds the phone's key. */
  readonly AuthPhoneIcon?: string;
  readonly AddGuide?: AddGuide;
}

/**
 * Instructions for adding a device. The "Auth" fields explain how to prepare the device, the "SoftAP" fields
 * how to join the lock's hotspot.
 */
export interface AddGuide
  extends LocalizedFields<'AuthText' | 'SoftAPText'>,
    LocalizedFields<'AuthIcons' | 'SoftAPIcons', readonly string[]> {
  readonly ConnectAPGuideIcon?: string;
}

/** How to find a sanitizer over Bluetooth, and the services for its messages. */
export interface BleDescription {
  readonly advNameMark?: string;
  readonly notifyServiceUUID?: string;
  readonly notifyCharacteristicUUID?: string;
  readonly sendServiceUUID?: string;
  readonly sendCharacteristicUUID?: string;
  readonly bleManufacturerId?: string;
}
