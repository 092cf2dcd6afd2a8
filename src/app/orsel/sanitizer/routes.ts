import type { DeviceUser } from '@orsel/cloud/api/answers/d1';
import type { CardDeviceInfoModel } from '@orsel/devices/CardDeviceInfoModel';
import type { DeviceProfile } from '@orsel/devices/profiles/DeviceProfile';
import type { DeviceLanguage } from '@orsel/devices/profiles/FeaturesProfile';
import type { BindData } from './logic/binding/BindData';
import type { OwnHotSpot } from './logic/records/HotSpot';
import type { ShutdownTask } from './logic/records/ShutdownTask';

/** The screens of one sanitizer share its card: what one of them learns shows on all. */
interface OfSanitizer {
  deviceInfo: CardDeviceInfoModel;
}

interface SettingOfSanitizer extends OfSanitizer {
  /** Closes the screen below, and this one with it: the link is lost. */
  bleDisconnectAction?: () => void;
}

interface WithPurification extends SettingOfSanitizer {
  /** What the sanitizer calls its purification mode. */
  fyjhDisplayName: string;
}

/** Somebody who may use a sanitizer. Of a new user the app knows no more than number and id. */
export type SanitizerUser = Pick<DeviceUser, 'phoneNumber' | 'role'> & Partial<DeviceUser>;

/** What the detail screen tells its own header. */
export interface SanitizerHeader {
  /** What the sanitizer is called now. */
  name?: string;
  /** It or its accessory could have newer firmware. */
  hasNewVersion?: boolean;
  toDeviceInfo?: () => void;
}

/**
 * What the screens of air sanitizers are opened with. All but those that add one lie above the detail
 * screen, which holds the connection; `reloadData` is called as a screen closes.
 */
declare module '@orsel/framework/routes' {
  interface RouteParams {
    sanitizerDetailPage: OfSanitizer & { deviceProfile: DeviceProfile } & SanitizerHeader;
    sanitizerInfo: OfSanitizer & {
      deviceProfile: DeviceProfile;
      hasNewVersion: boolean;
      /** There is enough power for new firmware over Bluetooth. */
      deviceCanUpgrade: boolean;
      reloadData: () => void;
      /** Called with the sanitizer's name as the screen closes. */
      getNewValue: (name: string) => void;
      /** Closes the detail screen too: the sanitizer has left the account. */
      closeDetail: () => void;
    };

    // Its users
    /** `addUser`: the screen's own, for its header. */
    sanitizerUserListPage: OfSanitizer & { reloadData?: () => void; addUser?: () => void };
    sanitizerAddUserPage: OfSanitizer & { userList: readonly SanitizerUser[] };
    sanitizerUserInfoPage: OfSanitizer & { userInfo: SanitizerUser };

    // Its settings
    sanitizerSettingPage: OfSanitizer & { currentLanguageCode: number; fyjhDisplayName: string };
    sanitizerLanguageSettingPage: SettingOfSanitizer & {
      languageList: readonly DeviceLanguage[];
      /** The `Code` of the one in use; nothing when it isn't on the list. */
      currentLanguageCode: number | undefined;
      /** The screen's own, for its header. */
      save?: () => Promise<void>;
    };
    sanitizerAutoCleanSettingPage: WithPurification;
    sanitizerAutoDisinfectSettingPage: WithPurification;
    /** `type`: 0 for the hours without disturbance, 1 for those with a dark screen. */
    sanitizerSleepModeSettingPage: SettingOfSanitizer & { type: 0 | 1 };
    sanitizerPowerUpStatePage: SettingOfSanitizer;
    sanitizerShutdownListPage: SettingOfSanitizer;
    /** Without `shutdownTask` there is to be a new one. */
    sanitizerShutdownSettingPage: {
      shutdownTask?: ShutdownTask;
      shutdownTaskList: readonly ShutdownTask[];
      bleDisconnectAction?: () => void;
      /** The screen's own, for its header. */
      save?: () => Promise<void>;
    };

    // The network of its accessory
    sanitizerSelectWifiListPage: {
      deviceInfo: Pick<CardDeviceInfoModel, 'macAddr' | 'deviceModel'> &
        Partial<Pick<CardDeviceInfoModel, 'networkState'>>;
      /** It has just been bound: the screen gets the link for itself, and ends it. */
      isBinding?: boolean;
      reloadData?: () => void;
    };
    /** `join` gets the network that the user has typed in. */
    sanitizerWiFiSetPage: {
      join: (network: OwnHotSpot) => unknown;
      bleDisconnectAction?: () => void;
    };

    // Adding one
    sanitizerScanQRBindGuidePage: { deviceProfile: DeviceProfile };
    sanitizerScanBleResultPage: { deviceProfile: DeviceProfile };
    /**
     * By its code, or by what the sanitizer itself has told over a link that is open. `leave`: the
     * screen's own, for its header.
     */
    sanitizerBindResultPage: { deviceProfile: DeviceProfile; leave?: () => void } & (
      | { QRResult: string; bindData?: undefined }
      | { bindData: BindData; QRResult?: undefined }
    );
  }
}
