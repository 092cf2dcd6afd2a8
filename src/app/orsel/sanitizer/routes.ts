import type { DeviceUser } from '@orsel/cloud/api/responses/d1';
import type { CardDeviceInfoModel } from '@orsel/devices/CardDeviceInfoModel';
import type { DeviceProfile } from '@orsel/devices/profiles/DeviceProfile';
import type { DeviceLanguage } from '@orsel/devices/profiles/FeaturesProfile';
import type { BindData } from './logic/binding/BindData';
import type { OwnHotSpot } from './logic/records/HotSpot';
import type { ShutdownTask } from './logic/records/ShutdownTask';

/** The screens of one sanitizer share its card: what one of them learns shows on all. */
interface SanitizerParams {
  deviceInfo: CardDeviceInfoModel;
}

interface PurificationParams extends SanitizerParams {
  /** What the sanitizer calls its purification mode. */
  fyjhDisplayName: string;
}

/** Somebody who may use a sanitizer. Of a new user the app knows no more than number and id. */
export type SanitizerUser = Pick<DeviceUser, 'phoneNumber' | 'role'> & Partial<DeviceUser>;

/**
 * What the screens of air sanitizers are opened with. All but those that add one lie above the detail
 * screen, which holds the connection.
 */
declare module '@orsel/framework/routes' {
  interface RouteParams {
    sanitizerDetailPage: SanitizerParams & { deviceProfile: DeviceProfile };
    sanitizerInfo: SanitizerParams & {
      deviceProfile: DeviceProfile;
      /** The cloud may tell of newer firmware only while the screen is open. */
      hasNewVersion: () => boolean;
      /** There is enough power for new firmware over Bluetooth. */
      deviceCanUpgrade: boolean;
    };

    // Its users
    /** `userList`: as the screen before has read it. */
    sanitizerUserListPage: SanitizerParams & { userList?: readonly DeviceUser[] };
    sanitizerAddUserPage: SanitizerParams & { userList: readonly SanitizerUser[] };
    sanitizerUserInfoPage: SanitizerParams & { userInfo: SanitizerUser };

    // Its settings
    sanitizerSettingPage: SanitizerParams & {
      currentLanguageCode: number;
      fyjhDisplayName: string;
    };
    sanitizerLanguageSettingPage: SanitizerParams & {
      languageList: readonly DeviceLanguage[];
      /** The `Code` of the one in use; nothing when it isn't on the list. */
      currentLanguageCode: number | undefined;
    };
    sanitizerAutoCleanSettingPage: PurificationParams;
    sanitizerAutoDisinfectSettingPage: PurificationParams;
    /** `type`: 0 for the hours without disturbance, 1 for those with a dark screen. */
    sanitizerSleepModeSettingPage: SanitizerParams & { type: 0 | 1 };
    sanitizerPowerUpStatePage: SanitizerParams;
    sanitizerShutdownListPage: SanitizerParams;
    /** Without `shutdownTask` there is to be a new one. */
    sanitizerShutdownSettingPage: {
      shutdownTask?: ShutdownTask;
      /** The list may still be on its way when the screen opens. */
      shutdownTaskList: () => readonly ShutdownTask[];
    };

    // The network of its accessory
    sanitizerSelectWifiListPage: {
      deviceInfo: Pick<CardDeviceInfoModel, 'macAddr' | 'deviceModel'> &
        Partial<Pick<CardDeviceInfoModel, 'networkState'>>;
      /** It has just been bound: the screen gets the link for itself, and ends it. */
      isBinding?: boolean;
    };
    /** `join` gets the network that the user has typed in. */
    sanitizerWiFiSetPage: { join: (network: OwnHotSpot) => unknown };

    // Adding one
    sanitizerScanQRBindGuidePage: { deviceProfile: DeviceProfile };
    sanitizerScanBleResultPage: { deviceProfile: DeviceProfile };
    /** By its code, or by what the sanitizer itself has told over a link that is open. */
    sanitizerBindResultPage: { deviceProfile: DeviceProfile } & (
      | { QRResult: string; bindData?: undefined }
      | { bindData: BindData; QRResult?: undefined }
    );
  }
}
