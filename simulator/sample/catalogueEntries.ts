import type { DeviceProfile } from '@orsel/devices/profiles/DeviceProfile';
import { settings } from '@orsel/foundation/settings';
import { addGuides, pairingGuide, sanitizerGuide } from './addGuides';
import { hotspotNamePrefix, type LockModel } from './lockModels';
import { localisedFields, translations } from './translations';
import { createProfileUrl, picture } from './urls';

/** An entry may cover several models; the first one names the folder of their documents. */
const folderOf = (model: string) => model.split('/')[0]?.replace(/[^\w-]/g, '') ?? '';

const manual = (page: string) => `${settings.brandUrl}/manuals/${page}.html`;

const mark = (position: number) => String(position).padStart(2, '0');

/** The cloud tells them the code by which they are bound; at others the user types it. */
const takeCodeThemselves = new Set(['W7', 'U3M+']);

/** What the catalogue says of a lock model, the `index`th of them. */
export const lockEntry = (lock: LockModel, index: number) => {
  const { model, addMethod } = lock;
  const folder = folderOf(model);
  return {
    Category: 'Smartlock',
    ...localisedFields('CategoryName', translations('SmartLock', '智能门锁', '智能門鎖')),
    Interface: lock.interface,
    DeviceModel: model,
    DeviceStructure: lock.structure,
    DeviceVersionCode: '设备版本号',
    ...localisedFields(
      'ProductName',
      translations(`Tolvin ${model}`, `Tolvin智能门锁${model}`, `Tolvin智能門鎖${model}`),
    ),
    ...localisedFields('BrandName', translations('Tolvin', 'Tolvin智能')),
    ManufacturerName: 'Tolvin Smart Technology Co., Ltd.',
    ManufacturerURL: settings.brandUrl,
    ProductManualURL: manual(folder),
    WeChatPublicAccount: settings.wechatPublicAccount,
    ServiceHotline: settings.customerServicePhone,
    AddMethod: addMethod,
    ...(takeCodeThemselves.has(model) && { BindCodeInputType: 'Auto' }),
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
    // What a general QR code of this model carries
    manufacturerId: '01',
    deviceClassId: '01',
    deviceSubclassId: '01',
    deviceModelId: mark(index + 1),
  } satisfies DeviceProfile;
};

/** The last one has no screen that could show a code: the phone looks for it. */
const sanitizerModels = [
  { model: 'R-M3', addMethod: 'ScanQR', guide: sanitizerGuide },
  { model: 'R-M2', addMethod: 'ScanBle', guide: pairingGuide },
] as const;

const service = '-5d2e-4b3f-9c60-2f8e4d1b7a30';

/** What the catalogue says of the sanitizers. */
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
    translations(manual(`${model}_en`), manual(model), manual(`${model}_zhHK`)),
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
  /** How a phone finds the device and talks to it. */
  advInfo: {
    advNameMark: model,
    notifyServiceUUID: `7a1c0001${service}`,
    notifyCharacteristicUUID: `7a1c0002${service}`,
    sendServiceUUID: `7a1c0001${service}`,
    sendCharacteristicUUID: `7a1c0003${service}`,
    bleManufacturerId: '0101',
  },
  // What a general QR code of this model carries
  manufacturerId: '02',
  deviceClassId: '02',
  deviceSubclassId: '01',
  deviceModelId: mark(index + 1),
})) satisfies readonly DeviceProfile[];
