import type { LockUserRow, RemoteUnlockTask } from '@orsel/cloud/api/answers/locks';
import type { CardDeviceInfoModel } from '@orsel/devices/CardDeviceInfoModel';
import { webPages } from '@orsel/foundation/constants/webPages';
import type { ShareUsers } from '@orsel/generallock/lockUsers';
import { strings } from '@orsel/i18n/strings';
import { runInAction } from 'mobx';
import { BaseComponent } from '../BaseComponent';
import type { ScreenProps } from '../routes';
import type { ScreenCoreProps } from '../screen/ScreenCore';
import type { LockStore } from './LockStore';
import { MonitorQuestion } from './MonitorQuestion';

const { WEB_VIEW_TYPE } = webPages;

interface LockAndUser {
  lockInfo: CardDeviceInfoModel;
  /** Null when the signed-in user is none of the lock's. */
  userInfo?: LockUserRow | null;
}

interface VideoTalk {
  device: CardDeviceInfoModel;
  /** The phone's key that the visitor's request names. */
  keySn: string | undefined;
  remoteTask?: RemoteUnlockTask | null;
}

/** What a screen opens for a lock, once the store has checked that the user may. */
export abstract class ScreenWithLockPages<
  Store extends LockStore = LockStore,
  Props extends ScreenCoreProps = ScreenProps,
> extends BaseComponent<Store, Props> {
  /** `type`: a WEB_VIEW_TYPE. */
  protected toWebPage(lockInfo: CardDeviceInfoModel, type: number): void {
    this.navigate('generalWebviewPage', { lockInfo, type, reloadData: this.reLoad });
  }

  // Its users

  toH5UserListPage(lockInfo: CardDeviceInfoModel): void {
    this.toWebPage(lockInfo, WEB_VIEW_TYPE.USER_LIST);
  }

  /** To a lock user who has no phone yet, or else to a new one. */
  toSelectShareUserPage(
    to: { readonly lockInfo: CardDeviceInfoModel } & Partial<ShareUsers>,
  ): void {
    const { lockInfo, notSettingPhoneUserList: withoutPhone = [], allUserList: userList } = to;
    const isOldUser = withoutPhone.length > 0;
    if (lockInfo.isPRW7Solution) {
      const { ADD_PHONE_TO_USER, ADD_USER } = WEB_VIEW_TYPE;
      this.toWebPage(lockInfo, isOldUser ? ADD_PHONE_TO_USER : ADD_USER);
    } else if (isOldUser) {
      this.navigate('selectSetLockUserPage', { lockInfo, userList, type: 3 });
    } else {
      this.navigate('generalLockAddLockUserPage', { lockInfo, userList });
    }
  }

  toH5TempPasswordPage({ lockInfo, userInfo }: LockAndUser): void {
    if (!lockInfo.appUserRole) {
      runInAction(() => {
        lockInfo.appUserRole = userInfo?.role ?? 0;
      });
    }
    this.toWebPage(lockInfo, WEB_VIEW_TYPE.TEMP_PASSWORD);
  }

  toCustomThemeInfoPage({ lockInfo, userInfo }: LockAndUser): void {
    if (!userInfo) {
      this.showTip(strings('common.getDataFailPopContent'));
    } else if (userInfo.id !== 0) {
      this.navigate('customThemeInfoPage', { lockInfo, userInfo });
    } else if (lockInfo.supportAdminSetTheme) {
      this.navigate('selectSetLockUserPage', { lockInfo, type: 0 });
    } else {
      this.showHUDMessage(strings('lockUserDetailPage.defaultUserTitle'));
    }
  }

  toRemoteSetLockPage(lockInfo: CardDeviceInfoModel): void {
    this.navigate('remoteSetLock', { lockInfo });
  }

  // Its door

  toRemoteUnlockPage(lockInfo: CardDeviceInfoModel): void {
    const { lockSn, name: lockName, supportH5Video } = lockInfo;
    if (supportH5Video) {
      this.toRemoteUnlockWebviewPage({ device: lockInfo, keySn: undefined });
    } else {
      this.navigate('remoteUnlock', { lockSn, lockName, lockInfo, fromPage: 0 });
    }
  }

  /** To the visitor at the door. The page finds their request itself. */
  toRemoteUnlockWebviewPage({ device, keySn }: VideoTalk): void {
    this.navigate('remoteVideoWebViewPage', {
      lockInfo: device,
      keySn,
      type: WEB_VIEW_TYPE.VIDEO_TALK_CHECK,
      reloadData: this.reLoad,
    });
  }

  /** To the camera of a door where nobody waits. */
  getRemoteVideoData(lockInfo: CardDeviceInfoModel, { tid }: { readonly tid: string }): void {
    this.navigate('remoteVideoWebViewPage', {
      lockInfo,
      tid,
      type: WEB_VIEW_TYPE.VIDEO_MONITOR,
      reloadData: this.reLoad,
    });
  }

  /** The same for locks whose video is no web page. */
  async remoteOptPress(lockInfo: CardDeviceInfoModel): Promise<void> {
    if (lockInfo.isLowBattery()) {
      this.showWarnPopup({
        headerTitle: '启动视频监控失败',
        content: '门锁电量过低，请及时充电',
        confirmBtnTxt: '我知道了',
      });
      return;
    }
    await this.store.getRemoteLookIsOpen(lockInfo);
  }

  /** Nobody is to be heard by accident. */
  toRemoteOptPage(lockInfo: CardDeviceInfoModel, closeMicAndSpeaker = true): void {
    this.showWarnPopup({
      headerTitle: '视频监控',
      contentView: () => (
        <MonitorQuestion
          silent={closeMicAndSpeaker}
          onToggle={() => this.toRemoteOptPage(lockInfo, !closeMicAndSpeaker)}
        />
      ),
      canBtnTxt: '取消',
      confirmBtnTxt: '监控',
      confirmBtnOnPress: () => this.navigate('remoteOpt', { lockInfo, closeMicAndSpeaker }),
    });
  }
}
