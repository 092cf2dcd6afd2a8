import { type Translations, translations } from './translations';

interface Appearance {
  readonly icon: string;
  readonly names: Translations;
}

const appearance = (icon: string, en: string, zhCN: string, zhHK?: string): Appearance => ({
  icon,
  names: translations(en, zhCN, zhHK),
});

export const featureAppearances = {
  BleUnlock: appearance('icon-ble-unlock', 'BLE Unlock', '蓝牙开锁', '藍牙開鎖'),
  RemoteUnlock: appearance('icon-remote-unlock', 'Remote Unlock', '远程开锁', '遠端開鎖'),
  Otp: appearance('icon-otp', 'Temporary Password', '临时密码', '臨時密碼'),
  UserManage: appearance('icon-users', 'Users', '用户管理', '用戶管理'),
  RemoteOpt: appearance('icon-monitor', 'Video Monitoring', '视频监控', '視訊監控'),
  RemoteVideo: appearance('icon-video', 'Live View', '实时查看', '實時查看'),
  RemoteSet: appearance('icon-remote-set', 'Remote Settings', '远程设置', '遠端設定'),
  CustomTheme: appearance('icon-theme', 'Theme', '个性主题', '個性主題'),
  SupportBuyServices: appearance('icon-services', 'Services', '增值服务', '增值服務'),
  VoiceMessage: appearance('icon-voice-message', 'Voice Message', '语音留言', '語音留言'),
  VolumeSetting: appearance('icon-volume', 'Volume', '音量设置', '音量設定'),
  SystemSetting: appearance('icon-settings', 'Settings', '系统设置', '系統設定'),
  ShareUser: appearance('icon-share', 'Share', '分享设备', '分享裝置'),
  AIButler: appearance('icon-ai-butler', 'AI Butler', 'AI管家'),
};

/** Each switch has two icons, whose names end in "-on" and "-off". */
export const switchAppearances = {
  ElectronicReverseLock: appearance('icon-anti-lock', 'Admin Lock', '反锁', '反鎖'),
  SystemArmed: appearance('icon-armed', 'Defense', '布防', '保全'),
  ChildLock: appearance('icon-child-lock', 'Child Lock', '童锁', '童鎖'),
  OneKeyCare: appearance('icon-care', 'Care Mode', '看护', '看護'),
  MainLockState: appearance('icon-main-bolt', 'Main Bolt', '主锁舌', '主鎖舌'),
};

export type Feature = keyof typeof featureAppearances;
export type Switch = keyof typeof switchAppearances;
