export interface Insets {
  top: number;
  bottom: number;
  left: number;
  right: number;
}

/** Which phone the app runs on. Known before the first screen, and the same for the whole run. */
export interface DeviceInfo {
  os: 'android' | 'ios';
  /** Android's API level; 0 on iOS. */
  apiLevel: number;
  systemVersion: string;
  manufacturer: string;
  model: string;
  productName: string;
  /** Dotted, as the stores show it. */
  appVersion: string;
  buildNumber: string;
  /** The phone's language as a hyphenated tag ("zh-Hans-CN"); may be empty. */
  locale: string;
  statusBarHeight: number;
  insets: Insets;
}
