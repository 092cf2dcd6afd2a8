import { settings } from '@orsel/foundation/settings';
import type { DeviceProfile } from '@orsel/home/devices/profiles/DeviceProfile';
import { addGuides, sanitizerGuide } from './addGuides';
import { picture, profileAddress } from './addresses';
import { localised, names } from './localised';
import { hotspotBeginning, type LockModel } from './lockModels';

/** An entry may cover several models; the first one names the folder of their documents. */
const folderOf = (model: string) => model.split('/')[0]?.replace(/[^\w-]/g, '') ?? '';

const manual = (page: string) => `${settings.brandUrl}/manuals/${page}.html`;

const mark = (position: number) => String(position).padStart(2, '0');

/** What the catalogue says of a lock model, the `index`th of them. */
export const lockEntry = (lock: LockModel, index: number) => {
  const { model, road } = lock;
  const folder = folderOf(model);
  return {
    Category: 'Smartlock',
    ...localised('CategoryName', names('SmartLock', '智能门锁', '智能門鎖')),
    Interface: lock.interface,
    DeviceModel: model,
    DeviceStructure: lock.structure,
    DeviceVersionCode: '设备版本号',
    ...localised(
      'ProductName',
      names(`Tolvin ${model}`, `Tolvin智能门锁${model}`, `Tolvin智能門鎖${model}`),
    ),
    ...localised('BrandName', names('Tolvin', 'Tolvin智能')),
    ManufacturerName: 'Tolvin Smart Technology Co., Ltd.',
    ManufacturerURL: settings.brandUrl,
    ProductManualURL: manual(folder),
    WeChatPublicAccount: settings.wechatPublicAccount,
    ServiceHotline: settings.customerServicePhone,
    AddMethod: road,
    ...(lock.minAppVersion && { MinAppVersion: lock.minAppVersion }),
    Resources: {
      DeviceAddIcon: picture(lock.picture),
      AddGuide: addGuides[road],
      ...(road.includes('Keyboard') && { AuthPhoneIcon: picture('guide-bind-phone') }),
    },
    FeaturesProfile: profileAddress('10000', folder, 'FeaturesProfile'),
    UIProfile: profileAddress('10000', folder, 'UIProfile'),
    SNPrefix: lock.serialPrefix,
    ...(road === 'TLKeyboardSoftAP' && { SoftApWifiName: hotspotBeginning(model) }),
    // What a general QR code of this model carries
    manufacturerId: '01',
    deviceClassId: '01',
    deviceSubclassId: '01',
    deviceModelId: mark(index + 1),
  } satisfies DeviceProfile;
};

/** What the catalogue says of the R-M3. */
export const sanitizerEntry = {
  Category: 'Sanitizer',
  ...localised('CategoryName', names('AirDisinfector', '空气消毒机', '空氣消毒機')),
  Interface: 'Dunmarch',
  DeviceModel: 'R-M3',
  DeviceVersionCode: '设备版本号',
  ...localised(
    'ProductName',
    names('Dunmarch R-M3', 'Dunmarch空气消毒机R-M3', 'Dunmarch空氣消毒機R-M3'),
  ),
  ...localised('BrandName', names('Dunmarch', 'Dunmarch')),
  ...localised(
    'ManufacturerName',
    names(
      'Dunmarch Environmental Technology Co., Ltd.',
      'Dunmarch环境科技有限公司',
      'Dunmarch環境科技有限公司',
    ),
  ),
  ManufacturerURL: 'https://www.dunmarch.test',
  ...localised('ProductManualURL', names(manual('R-M3_en'), manual('R-M3'), manual('R-M3_zhHK'))),
  ...localised('HotLine', names('+86 400 765 4321', '4007654321')),
  ...localised('Email', names('service@dunmarch.test', 'service@dunmarch.test')),
  AddMethod: 'ScanQR',
  Resources: {
    ...localised('DeviceAddIcon', names(picture('sanitizer'), picture('sanitizer'))),
    AddGuide: sanitizerGuide,
  },
  FeaturesProfile: profileAddress('10001', 'R-M3', 'featureProfile_C'),
  UIProfile: profileAddress('10001', 'R-M3', 'UIProfile_C'),
  BleMark: 'R-M3',
  BleManufacturerId: '0101',
  /** How a phone finds the device and talks to it. */
  advInfo: {
    advNameMark: 'R-M3',
    notifyServiceUUID: '7a1c0001-5d2e-4b3f-9c60-2f8e4d1b7a30',
    notifyCharacteristicUUID: '7a1c0002-5d2e-4b3f-9c60-2f8e4d1b7a30',
    sendServiceUUID: '7a1c0001-5d2e-4b3f-9c60-2f8e4d1b7a30',
    sendCharacteristicUUID: '7a1c0003-5d2e-4b3f-9c60-2f8e4d1b7a30',
    bleManufacturerId: '0101',
  },
} satisfies DeviceProfile;
