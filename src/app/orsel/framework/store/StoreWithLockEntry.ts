import { deviceProfile } from '@orsel/foundation/constants/deviceProfile';
import { featuresProfile } from '@orsel/foundation/constants/featuresProfile';
import { getLockMiddleVersion } from '@orsel/foundation/utils/StringUtils';
import { GeneralLocalManagerController } from '@orsel/generallock/GeneralLocalManagerController';
import type { CardDeviceInfoModel } from '@orsel/home/devices/CardDeviceInfoModel';
import type { FeaturesProfile } from '@orsel/home/devices/profiles/FeaturesProfile';
import { strings } from '@orsel/i18n/strings';
import { BleMessageController } from '@orsel/lockchannel/BleMessageController';
import type { BaseComponent } from '../BaseComponent';
import { ADMINISTRATOR, isOutsideHisTime } from '../lockentry/appUser';
import { LockUserPurpose } from '../lockentry/LockUserPurpose';
import { unlockIsAllowed } from '../lockentry/unlockIsAllowed';
import { answerVisitor, openVideo } from '../lockentry/videoEntry';
import { imagesOf, type RecordWithMedia, videosOf } from '../lockentry/viewerRecords';
import { StoreWithManagedDevice } from './StoreWithManagedDevice';

const { VideoRemoteLook } = featuresProfile.FEATURES_PROFILE.RemoteSetOptType;
const { Tolvin_F8SERIES } = deviceProfile.DEVICE_PROFILE.DeviceModel;

const KEEP_ALIVE_OFF = 0;
const OFFLINE = 2;

const generalLocks = () => GeneralLocalManagerController.getInstance();

/** The checks before what a lock offers. */
export abstract class StoreWithLockEntry<
  View extends BaseComponent = BaseComponent,
> extends StoreWithManagedDevice<View> {
  /** Whether the lock can take the door key of a phone's wallet; the older F8 locks can't. */
  isShowHuaWeiCard(deviceModel: string, features: FeaturesProfile = []): boolean {
    if (deviceModel !== Tolvin_F8SERIES) {
      return true;
    }
    const lock = BleMessageController.getInstance().lockInfo;
    const entry = features.find(({ Code }) => Code === 'HuaWeiWalletUnlock');
    const since = Number.parseInt(entry?.MinVersion?.split('.')[1] ?? '', 10);
    // Never when the profile doesn't say since when.
    return lock !== undefined && getLockMiddleVersion(lock.currentVersion) >= since;
  }

  // General locks. What the checks learn of the user they write into the card.

  /** Finds out who the signed-in user is on the lock and goes on to what `purpose` stands for. */
  async getCurrentLockUserInfo(lockInfo: CardDeviceInfoModel, purpose: number): Promise<void> {
    const found = await this.pageView.whileLoading(generalLocks().getCurrentLockUserInfo(lockInfo));
    if (!found || this.hasEnded) {
      return;
    }
    if (purpose === LockUserPurpose.THEME) {
      this.pageView.toCustomThemeInfoPage(found);
    } else if (purpose === LockUserPurpose.TEMP_PASSWORD) {
      this.pageView.toH5TempPasswordPage(found);
    } else if (purpose === LockUserPurpose.VISITOR) {
      await answerVisitor(this, lockInfo, found.userInfo);
    }
  }

  /** The way to sharing the lock, for whoever may. */
  getShareUserList(lockInfo: CardDeviceInfoModel): Promise<void> {
    return this.pageView.whileLoading(this.share(lockInfo));
  }

  private async share(lockInfo: CardDeviceInfoModel) {
    const role =
      lockInfo.appUserRole ||
      (await generalLocks().getCurrentLockUserInfo(lockInfo))?.userInfo?.role;
    if (this.hasEnded) {
      return;
    }
    if (lockInfo.onlyAdminCanShareUser && role !== ADMINISTRATOR) {
      this.pageView.showHUDMessage(strings('cardHomePage.shareDeviceWarningTip'));
      return;
    }
    if (lockInfo.shareUserNeedDeviceKeepAlive && !(await this.getDeviceKeepAlive(lockInfo))) {
      return;
    }
    const users = await generalLocks().getShareUserList(this, lockInfo);
    if (!this.hasEnded) {
      this.pageView.toSelectShareUserPage({ ...users, lockInfo });
    }
  }

  /** Whether the lock can be reached at once; if not, the user is told why. */
  async getDeviceKeepAlive(lockInfo: CardDeviceInfoModel): Promise<boolean> {
    const { deviceId, supportRemoteParameterSet, remoteParameterSetVersion } = lockInfo;
    const state = await generalLocks().getKeepAlive(deviceId, supportRemoteParameterSet);
    if (state === KEEP_ALIVE_OFF) {
      this.showNotOpenKeepAlivePopup(remoteParameterSetVersion);
    } else if (state === OFFLINE) {
      this.showKeepAliveNotOnlinePopup(remoteParameterSetVersion);
    }
    return state !== KEEP_ALIVE_OFF && state !== OFFLINE;
  }

  /** For locks whose video is a web page: to a waiting visitor, else (`monitor`) to the door. */
  requestRemoteUnlockTaskExist(device: CardDeviceInfoModel, monitor = false): Promise<void> {
    return openVideo(this, device, monitor);
  }

  /** For the other locks. The answers to these two lead on from any screen. */
  getRemoteLookIsOpen(lockInfo: CardDeviceInfoModel): void {
    this.pageView.showHUDLoading();
    generalLocks().getRemoteParamsSetByOptType(this, lockInfo, VideoRemoteLook);
  }

  getRemoteRequestExist(lockInfo: CardDeviceInfoModel): void {
    this.pageView.showHUDLoading();
    generalLocks().getGeneralLockRemoteUnlockTask(this, lockInfo);
  }

  readonly getCurrentUserIsUnlockLimited = isOutsideHisTime;
  readonly unlockIsAllowed = unlockIsAllowed;

  // What the viewers are opened with; screens with several lists choose the one on show

  getImageDatas(records?: readonly RecordWithMedia[], imageUrl?: string) {
    return imagesOf(records, imageUrl);
  }

  getVideoDatas(records?: readonly RecordWithMedia[], index?: number) {
    return videosOf(records, index);
  }
}
