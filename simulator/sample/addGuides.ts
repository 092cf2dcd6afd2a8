import { CONSTANT } from '@orsel/foundation/constants/CONSTANT';
import { localisedFields, translations } from './translations';
import { picture } from './urls';

const guide = (icon: string, en: string, zhCN: string, zhHK: string) => ({
  AuthIcons: [picture(icon)],
  ...localisedFields('AuthText', translations(en, zhCN, zhHK)),
});

const keyboardBle = (light: 'green' | 'blue') => {
  const [zhCN, zhHK] = light === 'green' ? ['绿灯', '綠燈'] : ['蓝灯', '藍燈'];
  return guide(
    'guide-keyboard-ble',
    `Open the battery cover of the inner panel and press the management key once. When the ${light} light flashes, keep the phone within one metre of the lock.`,
    `打开门锁内面板电池盖，按一下管理键，${zhCN}闪烁后，将手机靠近门锁1米以内。`,
    `打開門鎖內面板電池蓋，按一下管理鍵，${zhHK}閃爍後，將手機靠近門鎖1米以內。`,
  );
};

const softAp = (network: string) => ({
  SoftAPIcons: [1, 2, 3, 4].map((step) => picture(`guide-soft-ap-${step}`)),
  ConnectAPGuideIcon: picture('guide-soft-ap-2'),
  ...localisedFields(
    'SoftAPText',
    translations(
      `Join the phone to the lock's Wi-Fi network ${network}XXX, then come back to the app.`,
      `请将手机连接到门锁的Wi-Fi网络${network}XXX，然后返回App。`,
      `請將手機連接到門鎖的Wi-Fi網絡${network}XXX，然後返回App。`,
    ),
  ),
});

const scanQr = guide(
  'guide-scan-qr',
  'Enter management mode on the lock, choose the user, set the phone and scan the QR code.',
  '在门锁上进入管理模式，选择用户，设置手机，并扫描二维码。',
  '在門鎖上進入管理模式，選擇用戶，設定手機，並掃描二維碼。',
);

/** Instructions for adding a lock, by the `AddMethod` in its catalogue entry. */
export const addGuides = {
  TLScanQR: scanQr,
  GeneralScanQR: scanQr,
  TLD6KeyboardBle: keyboardBle('green'),
  TLNormalKeyboardBle: keyboardBle('blue'),
  TLKeyboardSoftAP: { ...keyboardBle('blue'), ...softAp('TL_') },
  TLScreenBle: guide(
    'guide-screen-ble',
    'Hold the phone near the inner or outer panel and start adding it on the lock. It takes less than a minute.',
    '将手机靠近门锁内面板或外面板，在门锁上开始添加操作，一分钟内完成。',
    '將手機靠近門鎖內面板或外面板，在門鎖上開始新增操作，一分鐘內完成。',
  ),
  TLSoftAP: {
    ...guide(
      'guide-soft-ap-1',
      'Enter management mode on the lock and follow its prompts into network setup.',
      '在门锁上进入管理模式，按提示进入网络配置。',
      '在門鎖上進入管理模式，按提示進入網絡配置。',
    ),
    ...softAp(CONSTANT.NET_CONFIG_PARAM.SOFT_AP_SSID),
  },
};

export type LockAddMethod = keyof typeof addGuides;

export const sanitizerQrGuide = guide(
  'guide-sanitizer-qr',
  'Open the QR page on the device and scan it.',
  '打开设备上的二维码页面，扫码绑定。',
  '打開裝置上的二維碼頁面，掃碼綁定。',
);

export const sanitizerBleGuide = guide(
  'guide-sanitizer-ble',
  'Hold the key on the device for five seconds, until its light flashes, and keep the phone near it.',
  '长按设备按键五秒，直至指示灯闪烁，并将手机靠近设备。',
  '長按裝置按鍵五秒，直至指示燈閃爍，並將手機靠近裝置。',
);
