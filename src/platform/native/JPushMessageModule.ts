import { nativeModule } from '../nativeModule';

export interface JPushMessageModuleContract {
  /**
   * Starts the push service. On iOS, receives its app key and secret; on Android, no arguments.
   * On iOS, this method must also request the notification permission. Otherwise iOS shows no notifications
   * and has no notification settings for the app. The method must also let iOS show notifications while the
   * app is in the foreground, because notifications announce visitors.
   */
  initAliPushSDK(appKey?: string, appSecret?: string): void;
  getRegistrationID(): Promise<string>;
  checkAllowNotification(): Promise<boolean>;
  /** Opens the app's page in the phone's notification settings. */
  startNotificationSetting(): void;
}

export interface JPushMessageModuleEvents {
  /** JSON of a push message that the phone doesn't show as a notification. */
  OnJPushReceiveMessage: string | null;
  /**
   * JSON with the extras of a tapped notification. If the tap starts the app, they arrive in the launch
   * properties instead.
   */
  'vosk-notification-click': string;
}

export const JPushMessageModule = nativeModule<
  JPushMessageModuleContract,
  JPushMessageModuleEvents
>('JPushMessageModule');
