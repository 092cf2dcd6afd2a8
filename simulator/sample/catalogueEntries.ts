import type { DeviceProfile } from '@orsel/devices/profiles/DeviceProfile';
import { settings } from '@orsel/foundation/settings';
import { addGuides, sanitizerBleGuide, sanitizerQrGuide } from './addGuides';
import { hotspotNamePrefix, type LockModel } from './lockModels';
import { localisedFields, translations } from './translations';
import { createProfileUrl, picture } from './urls';

/** Returns the folder of a model's profiles: "F8" for "F8/F8H", "U3M" for "U3M+". */
const getFolder = (model: string) => model.split('/')[0]?.replace(/[^\w-]/g, '') ?? '';

const manualUrl = (page: string) => `${settings.brandUrl}/manuals/${page}.html`;

const toTwoDigits = (position: number) => String(position).padStart(2, '0');

/** These locks receive the binding code from the cloud, so the user doesn't have to type it. */
const modelsWithAutomaticCode = new Set(['W7', 'U3M+']);

export const lockEntry = (lock: LockModel, index: number) => {
  const { model, addMethod } = lock;
  const folder = getFolder(model);
  return {
    Category: 'Smartlock',
    ...localisedFields('CategoryName', translations('SmartLock', '智能门锁', '智能門鎖')),
    Interface: lock.family,
    DeviceModel: model,
    DeviceStructure: lock.structure,
    // A placeholder: the app doesn't read this field.
    DeviceVersionCode: '设备版本号',
    ...localisedFields(
      'ProductName',
      translations(`Tolvin ${model}`, `Tolvin智能门锁${model}`, `Tolvin智能門鎖${model}`),
    ),
    ...localisedFields('BrandName', translations('Tolvin', 'Tolvin智能')),
    ManufacturerName: 'Tolvin Smart Technology Co., Ltd.',
    ManufacturerURL: settings.brandUrl,
    ProductManualURL: manualUrl(folder),
    WeChatPublicAccount: settings.wechatPublicAccount,
    ServiceHotline: settings.customerServicePhone,
    AddMethod: addMethod,
    ...(modelsWithAutomaticCode.has(model) && { BindCodeInputType: 'Auto' }),
    ...(lock.minAppVersion && { MinAppVersion: lock.minAppVersion }),
    Resources: {
      DeviceAddIcon: picture(lock.picture),
      AddGuide: addGuides[addMethod],
      ...(addMethod.includes('Keyboard') && { AuthPhoneIcon: picture('guide-bind-phone') }),
    },
    FeaturesProfile: createProfileUrl('10000', folder, 'FeaturesProfile'),
    UIProfile: createProfileUrl('10000', folder, 'UIProfile'),
    SNPrefix: lock.serialPrefix,
    ...(addMethod === 'TLKeyboardSoftAP' && { SoftApWifiName: hotspotNamePrefix(model) }),
    // These IDs are part of the QR code that adds a device of this model.
    manufacturerId: '01',
    deviceClassId: '01',
    deviceSubclassId: '01',
    deviceModelId: toTwoDigits(index + 1),
  } satisfies DeviceProfile;
};

const sanitizerModels = [
  { model: 'R-M3', addMethod: 'ScanQR', guide: sanitizerQrGuide },
  { model: 'R-M2', addMethod: 'ScanBle', guide: sanitizerBleGuide },
] as const;

const uuidSuffix = '-5d2e-4b3f-9c60-2f8e4d1b7a30';

export const sanitizerEntries = sanitizerModels.map(({ model, addMethod, guide }, index) => ({
  Category: 'Sanitizer' as const,
  ...localisedFields('CategoryName', translations('AirDisinfector', '空气消毒机', '空氣消毒機')),
  Interface: 'Dunmarch',
  DeviceModel: model,
  DeviceVersionCode: '设备版本号',
  ...localisedFields(
    'ProductName',
    translations(`Dunmarch ${model}`, `Dunmarch空气消毒机${model}`, `Dunmarch空氣消毒機${model}`),
  ),
  ...localisedFields('BrandName', translations('Dunmarch', 'Dunmarch')),
  ...localisedFields(
    'ManufacturerName',
    translations(
      'Dunmarch Environmental Technology Co., Ltd.',
      'Dunmarch环境科技有限公司',
      'Dunmarch環境科技有限公司',
    ),
  ),
  ManufacturerURL: 'https://www.dunmarch.test',
  ...localisedFields(
    'ProductManualURL',
    translations(manualUrl(`${model}_en`), manualUrl(model), manualUrl(`${model}_zhHK`)),
  ),
  ...localisedFields('HotLine', translations('+86 400 765 4321', '4007654321')),
  ...localisedFields('Email', translations('service@dunmarch.test', 'service@dunmarch.test')),
  AddMethod: addMethod,
  Resources: {
    ...localisedFields('DeviceAddIcon', translations(picture('sanitizer'), picture('sanitizer'))),
    AddGuide: guide,
  },
  FeaturesProfile: createProfileUrl('10001', model, 'featureProfile_C'),
  UIProfile: createProfileUrl('10001', model, 'UIProfile_C'),
  BleMark: model,
  BleManufacturerId: '0101',
  advInfo: {
    advNameMark: model,
    notifyServiceUUID: `7a1c0001${uuidSuffix}`,
    notifyCharacteristicUUID: `7a1c0002${uuidSuffix}`,
    sendServiceUUID: `7a1c0001${uuidSuffix}`,
    sendCharacteristicUUID: `7a1c0003${uuidSuffix}`,
    bleManufacturerId: '0101',
  },
  manufacturerId: '02',
  deviceClassId: '02',
  deviceSubclassId: '01',
  deviceModelId: toTwoDigits(index + 1),
})) satisfies readonly DeviceProfile[];
