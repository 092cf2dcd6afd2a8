import { locks } from '@orsel/foundation/constants/locks';
import { webPages } from '@orsel/foundation/constants/webPages';
import { Log_W } from '@orsel/foundation/log/Log';
import { Config } from '@orsel/foundation/session/Config';
import type { CardDeviceInfoModel } from '@orsel/home/devices/CardDeviceInfoModel';
import { strings } from '@orsel/i18n/strings';
import { LocalManagerController } from '@orsel/lockfamilies/LocalManagerController';
import type { ListedUser } from '@orsel/lockfamilies/localmanager/users';
import { runInAction } from 'mobx';
import { ADMINISTRATOR } from '../lockentry/appUser';
import { LockUserPurpose } from '../lockentry/LockUserPurpose';
import type { ScreenCoreProps } from './ScreenCore';
import { ScreenWithLockPages } from './ScreenWithLockPages';

const { WEB_VIEW_TYPE } = webPages;
const { D1, Tolvin } = locks.LOCK_ARCHITECTURE_TYPE;

/** The way from a lock's feature tile to what it opens. */
export abstract class ScreenWithFeatures<
  Props extends ScreenCoreProps,
> extends ScreenWithLockPages<Props> {
  /** `code`: that of the tile, from the model's UI profile; not every code has a way. */
  featuresOnPress(lockInfo: CardDeviceInfoModel, code: string): void {
    const { lockSn, name: lockName } = lockInfo;
    const store = this.basePageStore;
    const reloadData = this.reLoad;
    switch (code) {
      case 'Otp':
        if (!lockInfo.supportH5TempPwd) {
          this.navigate('createTempPwdGuide', { lockSn, lockName, lockInfo, reloadData });
        } else if (lockInfo.appUserRole) {
          this.toH5TempPasswordPage({ lockInfo });
        } else {
          store.getCurrentLockUserInfo(lockInfo, LockUserPurpose.TEMP_PASSWORD);
        }
        break;
      case 'UserManage':
        this.openUserList(lockInfo);
        break;
      case 'RemoteUnlock':
        this.navigate('remoteUnlockPrompt', { lockInfo, reloadData });
        break;
      case 'BleUnlock':
        this.startBleUnlock(lockInfo);
        break;
      case 'RemoteSet':
        this.navigate('remoteSetLock', { lockSn, lockInfo, reloadData });
        break;
      case 'RemoteOpt':
      case 'RemoteVideo':
        if (lockInfo.supportH5Video) {
          store.requestRemoteUnlockTaskExist(lockInfo, true);
        } else if (code === 'RemoteOpt') {
          this.remoteOptPress(lockInfo);
        } else {
          // Somebody may be waiting at the door.
          store.getRemoteRequestExist(lockInfo);
        }
        break;
      case 'CustomTheme':
        store.getCurrentLockUserInfo(lockInfo, LockUserPurpose.THEME);
        break;
      case 'VoiceMessage':
        this.navigate('selectSetLockUserPage', { lockInfo, type: 1 });
        break;
      case 'VolumeSetting':
        this.toWebPage(lockInfo, WEB_VIEW_TYPE.LOCK_VOLUME_SETTING);
        break;
      case 'SystemSetting':
        this.toWebPage(lockInfo, WEB_VIEW_TYPE.LOCK_SETTING);
        break;
      case 'SupportBuyServices':
        this.toWebPage(lockInfo, WEB_VIEW_TYPE.PAY_PKG_AVAILABLE_SERVICE);
        break;
      case 'ShareUser':
        if (lockInfo.architectureType === D1 || lockInfo.architectureType === Tolvin) {
          this.tellNotSupported();
        } else {
          store.getShareUserList(lockInfo);
        }
        break;
      case 'AIButler':
        if (lockInfo.appUserRole === ADMINISTRATOR) {
          this.toWebPage(lockInfo, WEB_VIEW_TYPE.AI_BUTLER);
        } else {
          this.showTip(strings('lockDetailPage.aiButlerNotAdminTip'));
        }
        break;
      default:
        Log_W('No way leads from the feature -> ', code);
        this.tellNotSupported();
    }
  }

  private tellNotSupported() {
    this.showHUDMessage(strings('lockDetailPage.lockFeaturesNotSupportTitle'));
  }

  private openUserList(lockInfo: CardDeviceInfoModel) {
    const store = this.basePageStore;
    this.showHUDLoading();
    LocalManagerController.getInstance().getUserListWithCallback(
      lockInfo,
      lockInfo.useKeyType,
      (isThere, users) => {
        if (store.hasEnded) {
          return;
        }
        this.hidenHUDLoading();
        if (!isThere) {
          this.showTip(strings('common.dataErrorTitle'));
          return;
        }
        noteRole(lockInfo, users as readonly ListedUser[] | null);
        if (lockInfo.isPRW7Solution) {
          this.toH5UserListPage(lockInfo);
        } else {
          const { lockSn } = lockInfo;
          this.navigate('userListPage', { lockSn, lockInfo, reloadData: this.reLoad });
        }
      },
    );
  }
}

/** What the signed-in user may do on the lock, if they are among its users. */
function noteRole(lockInfo: CardDeviceInfoModel, users: readonly ListedUser[] | null) {
  const account = Config.getInstance().getAccount();
  const user = users?.find(
    ({ phoneNumber, currentUser }) => (phoneNumber && phoneNumber === account) || currentUser,
  );
  if (user) {
    runInAction(() => {
      lockInfo.appUserRole = user.role ?? 0;
    });
  }
}
