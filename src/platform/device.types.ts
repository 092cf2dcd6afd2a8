export interface Insets {
  top: number;
  bottom: number;
  left: number;
  right: number;
}

export interface DeviceInfo {
  os: 'android' | 'ios';
  /** Android's API level; 0 on iOS. */
  apiLevel: number;
  systemVersion: string;
  manufacturer: string;
  model: string;
  /** Android's internal product name. On iOS, the model identifier, e.g. "iPhone14,2". */
  productName: string;
  /** For example "2.10.0". */
  appVersion: string;
  buildNumber: string;
  /** A language tag with hyphens, e.g. "zh-Hans-CN". */
  locale: string;
  statusBarHeight: number;
  insets: Insets;
}
