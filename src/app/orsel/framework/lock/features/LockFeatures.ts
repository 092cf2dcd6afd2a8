import type { CardDeviceInfoModel } from '@orsel/devices/CardDeviceInfoModel';
import { webPages } from '@orsel/foundation/constants/webPages';
import { Log_W } from '@orsel/foundation/log/Log';
import { strings } from '@orsel/i18n/strings';
import type { BasePageStore } from '../../BasePageStore';
import { BleUnlock } from '../../bleunlock/BleUnlock';
import { openNativeVideo, watchDoor } from './nativeVideo';
import {
  openButler,
  openLockSettings,
  openLockWebPage,
  openTempPasswords,
  openThemes,
} from './pages';
import { openUsers, shareLock } from './users';
import { answerVisitor, openWebVideo } from './webVideo';

const { LOCK_VOLUME_SETTING, LOCK_SETTING, PAY_PKG_AVAILABLE_SERVICE } = webPages.WEB_VIEW_TYPE;

/** Opens the features of a lock, for all screens that offer them. */
export class LockFeatures {
  private readonly bleUnlock: BleUnlock;

  constructor(private readonly store: BasePageStore) {
    this.bleUnlock = new BleUnlock(store);
  }

  /** `code` comes from a tile in the UI profile. Returns a promise if the feature has to load something. */
  open(lockInfo: CardDeviceInfoModel, code: string): unknown {
    const { store } = this;
    const { pageView } = store;
    switch (code) {
      case 'Otp':
        return openTempPasswords(store, lockInfo);
      case 'UserManage':
        return openUsers(store, lockInfo);
      case 'RemoteUnlock':
        return pageView.navigate('remoteUnlockPrompt', { lockInfo });
      case 'BleUnlock':
        return this.bleUnlock.start(lockInfo.useKeyType, lockInfo.lockSn);
      case 'RemoteSet':
        return pageView.navigate('remoteSetLock', { lockInfo });
      case 'RemoteOpt':
        // `watchDoor` ignores waiting visitors. `openNativeVideo` below opens the visitor's screen instead.
        return lockInfo.supportH5Video ? openWebVideo(store, lockInfo) : watchDoor(store, lockInfo);
      case 'RemoteVideo':
        return lockInfo.supportH5Video
          ? openWebVideo(store, lockInfo)
          : openNativeVideo(store, lockInfo);
      case 'CustomTheme':
        return openThemes(store, lockInfo);
      case 'VoiceMessage':
        // Type 1: to record a voice message for the selected user.
        return pageView.navigate('selectSetLockUserPage', { lockInfo, type: 1 });
      case 'VolumeSetting':
        return openLockSettings(store, lockInfo, LOCK_VOLUME_SETTING);
      case 'SystemSetting':
        return openLockSettings(store, lockInfo, LOCK_SETTING);
      case 'SupportBuyServices':
        return openLockWebPage(store, lockInfo, PAY_PKG_AVAILABLE_SERVICE);
      case 'ShareUser':
        return shareLock(store, lockInfo);
      case 'AIButler':
        return openButler(store, lockInfo);
      default:
        Log_W('Unsupported feature -> ', code);
        return pageView.showHUDMessage(strings('lockDetailPage.lockFeaturesNotSupportTitle'));
    }
  }

  /** Opens the video call with the visitor. Only for locks with `supportH5Video`. */
  answerVisitor(card: CardDeviceInfoModel): Promise<void> {
    return answerVisitor(this.store, card);
  }
}
