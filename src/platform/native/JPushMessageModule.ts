import { nativeModule } from '../nativeModule';

export interface JPushMessageModuleContract {
  /**
   * On iOS with the push service's app key and secret, on Android without. An iPhone shows nothing, and has no
   * page for the app in its notification settings, until this has also asked the user for leave to notify. And it
   * keeps notifications back while the app is in front, unless this says otherwise: visitors come that way.
   */
  initAliPushSDK(appKey?: string, appSecret?: string): void;
  getRegistrationID(): Promise<string>;
  checkAllowNotification(): Promise<boolean>;
  /** Opens the app's page in the phone's notification settings. */
  startNotificationSetting(): void;
}

export interface JPushMessageModuleEvents {
  /** A message that the phone doesn't show, as JSON text. */
  OnJPushReceiveMessage: string | null;
  /** The extras of a tapped notification, as JSON text. Those of one that starts the app it is started with. */
  'vosk-notification-click': string;
}

export const JPushMessageModule = nativeModule<
  JPushMessageModuleContract,
  JPushMessageModuleEvents
>('JPushMessageModule');
