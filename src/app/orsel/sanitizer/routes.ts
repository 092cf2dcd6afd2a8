import type { DeviceUser } from '@orsel/cloud/api/responses/d1';
import type { CardDeviceInfoModel } from '@orsel/devices/CardDeviceInfoModel';
import type { DeviceProfile } from '@orsel/devices/profiles/DeviceProfile';
import type { DeviceLanguage } from '@orsel/devices/profiles/FeaturesProfile';
import type { BindData } from './logic/binding/BindData';
import type { ShutdownTask } from './logic/records/ShutdownTask';
import type { NetworkCredentials } from './logic/records/wifiNetworks';

/** The screens of a sanitizer share one card object, so that a change appears on all of them. */
interface SanitizerParams {
  deviceInfo: CardDeviceInfoModel;
}

interface PurificationParams extends SanitizerParams {
  /** The name of the purification mode (in Chinese "fang yi jing hua") in the sanitizer's profile. */
  fyjhDisplayName: string;
}

/** A user of a sanitizer. Some fields are missing if the user has just been added. */
export type SanitizerUser = Pick<DeviceUser, 'phoneNumber' | 'role'> & Partial<DeviceUser>;

/**
 * `sanitizerDetailPage` holds the connection and stays open below the other screens, except while the user
 * adds a sanitizer.
 */
declare module '@orsel/framework/routes' {
  interface RouteParams {
    sanitizerDetailPage: SanitizerParams & { deviceProfile: DeviceProfile };
    sanitizerInfo: SanitizerParams & {
      deviceProfile: DeviceProfile;
      /** A function, because the check for new firmware may finish while the screen is open. */
      hasNewVersion: () => boolean;
      /** True if the sanitizer is charging or its battery is sufficient for an update over Bluetooth. */
      deviceCanUpgrade: boolean;
    };

    // Users
    sanitizerUserListPage: SanitizerParams & { userList?: readonly DeviceUser[] };
    sanitizerAddUserPage: SanitizerParams & { userList: readonly SanitizerUser[] };
    sanitizerUserInfoPage: SanitizerParams & { userInfo: SanitizerUser };

    // Settings
    sanitizerSettingPage: SanitizerParams & {
      currentLanguageCode: number;
      fyjhDisplayName: string;
    };
    sanitizerLanguageSettingPage: SanitizerParams & {
      languageList: readonly DeviceLanguage[];
      /** The `Code` of the current language. Undefined if it isn't in `languageList`. */
      currentLanguageCode: number | undefined;
    };
    sanitizerAutoCleanSettingPage: PurificationParams;
    sanitizerAutoDisinfectSettingPage: PurificationParams;
    /** `type` is 0 for do-not-disturb hours and 1 for hours with the screen off. */
    sanitizerSleepModeSettingPage: SanitizerParams & { type: 0 | 1 };
    sanitizerPowerUpStatePage: SanitizerParams;
    sanitizerShutdownListPage: SanitizerParams;
    /** Creates a new task if `shutdownTask` is missing. */
    sanitizerShutdownSettingPage: {
      shutdownTask?: ShutdownTask;
      /** A function, because the list may change while the screen is open. */
      shutdownTaskList: () => readonly ShutdownTask[];
      /** Slots of saved tasks, which the list may not contain yet. */
      savedSlots?: Set<number>;
    };

    // Wi-Fi of the accessory
    sanitizerSelectWifiListPage: {
      deviceInfo: Pick<CardDeviceInfoModel, 'macAddr' | 'deviceModel'> &
        Partial<Pick<CardDeviceInfoModel, 'networkState'>>;
      /** True right after binding. Closing the screen then also closes the Bluetooth connection. */
      isBinding?: boolean;
    };
    sanitizerWiFiSetPage: { join: (network: NetworkCredentials) => unknown };

    // Binding
    sanitizerScanQRBindGuidePage: { deviceProfile: DeviceProfile };
    sanitizerScanBleResultPage: { deviceProfile: DeviceProfile };
    /** Binds a sanitizer by its QR code, or by data that was read over an open connection. */
    sanitizerBindResultPage: { deviceProfile: DeviceProfile } & (
      | { QRResult: string; bindData?: undefined }
      | { bindData: BindData; QRResult?: undefined }
    );
  }
}
