import type { CardKeyKind, Container, UIProfile } from '@orsel/devices/profiles/UIProfile';
import { settings } from '@orsel/foundation/settings';
import type { LockAddMethod } from './addGuides';
import { banners, brand, features, logContainer, logo, status, switches, tile } from './containers';
import { type Feature, featureAppearances } from './featureAppearances';
import type { LockModel } from './lockModels';
import { picture } from './urls';

const keyCardKinds = {
  HuaWeiWallet: { Text: '华为钱包门钥匙', icon: 'guide-card-wallet' },
  CPUCard: { Text: '卡扣钥匙', icon: 'guide-card-clip' },
  ICCard: { Text: '标准IC卡', icon: 'guide-card-ic' },
  VCard: { Text: '国密卡', icon: 'guide-card-v' },
  SmartWear: { Text: '智能穿戴', icon: 'guide-card-wear' },
};

const keyCards = (...kinds: (keyof typeof keyCardKinds)[]): CardKeyKind[] =>
  kinds.map((Category) => ({
    Category,
    Text: keyCardKinds[Category].Text,
    AuthIcon: picture(keyCardKinds[Category].icon),
    GuideIcon: [picture(keyCardKinds[Category].icon)],
  }));

const overview = ({ picture, addMethod }: LockModel) => [
  logo(picture),
  addMethod.endsWith('Ble') ? status('online', 'ble', 'door') : status('online', 'door', 'battery'),
];
const usualTiles = [tile('Otp', 'SMALL'), tile('UserManage', 'SMALL')];

/** Detail screens of General locks. All other locks share one layout. */
const generalScreens: Record<string, (lock: LockModel) => Container[]> = {
  'U3M+': ({ picture }) => [
    logo(picture),
    status('online', 'door', 'battery'),
    tile('RemoteOpt', 'LARGE'),
    tile('RemoteUnlock', 'MIDDLE'),
    ...usualTiles,
    features(['RemoteSet']),
    logContainer(),
  ],
  H1R: ({ picture }) => [
    logo(picture),
    status('online', 'door', 'battery', 'backupBattery'),
    tile('RemoteVideo', 'MIDDLE'),
    ...usualTiles,
    features(['SystemSetting']),
    logContainer(),
    brand('brand-tolvin'),
  ],
  Z3R: ({ picture }) => [
    logo(picture),
    banners({ icon: 'banner-storage', url: `${settings.platformUrl}/storage` }),
    status('online', 'door', 'battery', 'backupBattery'),
    switches('ElectronicReverseLock', 'SystemArmed', 'ChildLock'),
    tile('RemoteVideo', 'MIDDLE'),
    ...usualTiles,
    tile('CustomTheme', 'SMALL'),
    tile('SupportBuyServices', 'SMALL'),
    features(['VoiceMessage', 'ShareUser', 'VolumeSetting', 'SystemSetting']),
    logContainer(),
  ],
  W7: ({ picture }) => [
    logo(picture),
    banners(
      { icon: 'banner-butler', url: `${settings.platformUrl}/butler` },
      { icon: 'banner-storage', url: `${settings.platformUrl}/storage` },
    ),
    status('online', 'door', 'battery', 'backupBattery'),
    switches('OneKeyCare', 'MainLockState'),
    features(
      ['RemoteVideo', 'Otp', 'UserManage', 'CustomTheme', 'VoiceMessage', 'SystemSetting'],
      // On locks with the AI butler
      [
        'RemoteVideo',
        'Otp',
        'UserManage',
        'AIButler',
        'CustomTheme',
        'VoiceMessage',
        'SupportBuyServices',
        'SystemSetting',
      ],
    ),
    logContainer(),
  ],
};

const detailScreen = (lock: LockModel) => {
  const createContainers = generalScreens[lock.model];
  if (createContainers) {
    return createContainers(lock);
  }
  return [...overview(lock), tile('RemoteUnlock', 'MIDDLE'), ...usualTiles, logContainer()];
};

/** The button on a lock's card in the device list. */
const quickFeatures: Record<LockAddMethod, Feature> = {
  TLNormalKeyboardBle: 'BleUnlock',
  TLScreenBle: 'BleUnlock',
  TLD6KeyboardBle: 'BleUnlock',
  TLKeyboardSoftAP: 'RemoteUnlock',
  TLScanQR: 'RemoteUnlock',
  TLSoftAP: 'Otp',
  GeneralScanQR: 'RemoteVideo',
};

export function lockScreens(lock: LockModel): UIProfile {
  const quickFeature = quickFeatures[lock.addMethod];
  return {
    DeviceHomeCard: {
      DeviceLogoIcon: picture(lock.picture),
      IsDisplayDeviceName: true,
      IsDisplayOnline: true,
      IsDisplayNotification: true,
      QuickFeatures: [{ Code: quickFeature, Icon: picture(featureAppearances[quickFeature].icon) }],
    },
    DeviceDetail: detailScreen(lock),
    BleManage: { AuthKey: keyCards('HuaWeiWallet', 'CPUCard', 'ICCard', 'VCard', 'SmartWear') },
    RemoteGuide: {
      Icon: picture('guide-ring'),
      TextZH: '访客在门外按门铃请求开锁后，点击下方按钮，等待门锁呼叫。',
    },
  };
}
