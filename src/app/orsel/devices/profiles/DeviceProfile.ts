import type { deviceProfile } from '@orsel/foundation/constants/deviceProfile';
import type { LocalizedFields } from './LocalizedFields';

type Words = (typeof deviceProfile)['DEVICE_PROFILE'];
export type DeviceCategory = keyof Words['Category'];
/** The road by which a device is added. */
export type AddMethod = keyof Words['AddMethod'];

/**
 * What the platform says of a device model: an entry of the catalogue, or a document of its own.
 * Any field may be missing.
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
  readonly Interface?: string;
  /** The model's code; one entry may cover several models. */
  readonly DeviceModel?: string;
  /** Shown in place of the code. */
  readonly DisplayDeviceModel?: string;
  readonly DeviceStructure?: string;
  readonly DeviceVersionCode?: string;
  readonly ManufacturerURL?: string;
  readonly WeChatPublicAccount?: string;
  readonly ServiceHotline?: string;

  readonly AddMethod?: AddMethod;
  /** The app must be at least this version to add or open the model, and to list it. */
  readonly MinAppVersion?: string;
  readonly ShowMinAppVersion?: string;
  readonly Resources?: ModelResources;

  /** Addresses of the model's documents. */
  readonly FeaturesProfile?: string;
  readonly UIProfile?: string;

  // By these a scanned code, a serial or a device in the air is told to be of this model.
  readonly subMF?: string;
  readonly subBrand?: string;
  readonly subModel?: string;
  readonly manufacturerId?: string;
  readonly deviceClassId?: string;
  readonly deviceSubclassId?: string;
  readonly deviceModelId?: string;
  readonly SNPrefix?: string;
  /** The Wi-Fi network that the lock opens for its setup. */
  readonly SoftApWifiName?: string;
  readonly BleMark?: string;
  readonly BleManufacturerId?: string;
  readonly advInfo?: BleDescription;

  /** "Auto": the binding code is filled in without the user. */
  readonly BindCodeInputType?: string;
}

export type Catalogue = readonly DeviceProfile[];

/** Pictures are addresses. */
interface ModelResources extends LocalizedFields<'DeviceAddIcon'> {
  readonly AuthPhoneIcon?: string;
  readonly AddGuide?: AddGuide;
}

export interface AddGuide
  extends LocalizedFields<'AuthText' | 'SoftAPText'>,
    LocalizedFields<'AuthIcons' | 'SoftAPIcons', readonly string[]> {
  readonly ConnectAPGuideIcon?: string;
}

/** How a sanitizer is found over Bluetooth, and where it talks. */
export interface BleDescription {
  readonly advNameMark?: string;
  readonly notifyServiceUUID?: string;
  readonly notifyCharacteristicUUID?: string;
  readonly sendServiceUUID?: string;
  readonly sendCharacteristicUUID?: string;
  readonly bleManufacturerId?: string;
}
