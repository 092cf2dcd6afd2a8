import { type Translations, translations } from './translations';

interface Appearance {
  readonly icon: string;
  readonly names: Translations;
}

const look = (icon: string, en: string, zhCN: string, zhHK?: string): Appearance => ({
  icon,
  names: translations(en, zhCN, zhHK),
});

/** How the features of a lock look on its screen. */
export const featureAppearances = {
  BleUnlock: look('icon-ble-unlock', 'BLE Unlock', '蓝牙开锁', '藍牙開鎖'),
  RemoteUnlock: look('icon-remote-unlock', 'Remote Unlock', '远程开锁', '遠端開鎖'),
  Otp: look('icon-otp', 'Temporary Password', '临时密码', '臨時密碼'),
  UserManage: look('icon-users', 'Users', '用户管理', '用戶管理'),
  RemoteOpt: look('icon-monitor', 'Video Monitoring', '视频监控', '視訊監控'),
  RemoteVideo: look('icon-video', 'Live View', '实时查看', '實時查看'),
  RemoteSet: look('icon-remote-set', 'Remote Settings', '远程设置', '遠端設定'),
  CustomTheme: look('icon-theme', 'Theme', '个性主题', '個性主題'),
  SupportBuyServices: look('icon-services', 'Services', '增值服务', '增值服務'),
  VoiceMessage: look('icon-voice-message', 'Voice Message', '语音留言', '語音留言'),
  VolumeSetting: look('icon-volume', 'Volume', '音量设置', '音量設定'),
  SystemSetting: look('icon-settings', 'Settings', '系统设置', '系統設定'),
  ShareUser: look('icon-share', 'Share', '分享设备', '分享裝置'),
  AIButler: look('icon-ai-butler', 'AI Butler', 'AI管家'),
};

/** Switches of a lock; each has a picture for on and for off. */
export const switchAppearances = {
  ElectronicReverseLock: look('icon-anti-lock', 'Admin Lock', '反锁', '反鎖'),
  SystemArmed: look('icon-armed', 'Defense', '布防', '保全'),
  ChildLock: look('icon-child-lock', 'Child Lock', '童锁', '童鎖'),
  OneKeyCare: look('icon-care', 'Care Mode', '看护', '看護'),
  MainLockState: look('icon-main-bolt', 'Main Bolt', '主锁舌', '主鎖舌'),
};

export type Feature = keyof typeof featureAppearances;
export type Switch = keyof typeof switchAppearances;
