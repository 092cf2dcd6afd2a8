import type { CardDeviceInfoModel } from '@orsel/devices/CardDeviceInfoModel';
import { locks } from '@orsel/foundation/constants/locks';
import { webPages } from '@orsel/foundation/constants/webPages';
import { Log_W } from '@orsel/foundation/log/Log';
import { Config } from '@orsel/foundation/session/Config';
import { strings } from '@orsel/i18n/strings';
import { LocalManagerController } from '@orsel/lockfamilies/LocalManagerController';
import type { ListedUser } from '@orsel/lockfamilies/localmanager/users';
import { runInAction } from 'mobx';
import type { ScreenProps } from '../routes';
import type { ScreenCoreProps } from '../screen/ScreenCore';
import type { LockStore } from './LockStore';
import { LockUserPurpose } from './LockUserPurpose';
import { ScreenWithLockPages } from './ScreenWithLockPages';

const { WEB_VIEW_TYPE } = webPages;
const { D1, Tolvin } = locks.LOCK_ARCHITECTURE_TYPE;

/** Base of the screens of a lock: they lead on to whatever its features open. */
export abstract class LockComponent<
  Store extends LockStore = LockStore,
  Props extends ScreenCoreProps = ScreenProps,
> extends ScreenWithLockPages<Store, Props> {
  /**
   * `code`: that of the tile, from the model's UI profile; not every code has a way. Gives a promise
   * where the cloud is asked first.
   */
  featuresOnPress(lockInfo: CardDeviceInfoModel, code: string): unknown {
    const { store } = this;
    const reloadData = this.reLoad;
    switch (code) {
      case 'Otp':
        if (!lockInfo.supportH5TempPwd) {
          return this.navigate('createTempPwdGuide', { lockInfo, reloadData });
        }
        return lockInfo.appUserRole
          ? this.toH5TempPasswordPage({ lockInfo })
          : store.getCurrentLockUserInfo(lockInfo, LockUserPurpose.TEMP_PASSWORD);
      case 'UserManage':
        return this.openUserList(lockInfo);
      case 'RemoteUnlock':
        return this.navigate('remoteUnlockPrompt', { lockInfo, reloadData });
      case 'BleUnlock':
        return store.bleUnlock.start(lockInfo.useKeyType);
      case 'RemoteSet':
        return this.navigate('remoteSetLock', { lockInfo, reloadData });
      case 'RemoteOpt':
      case 'RemoteVideo':
        if (lockInfo.supportH5Video) {
          return store.requestRemoteUnlockTaskExist(lockInfo, true);
        }
        return code === 'RemoteOpt'
          ? this.remoteOptPress(lockInfo)
          : // Somebody may be waiting at the door.
            store.getRemoteRequestExist(lockInfo);
      case 'CustomTheme':
        return store.getCurrentLockUserInfo(lockInfo, LockUserPurpose.THEME);
      case 'VoiceMessage':
        return this.navigate('selectSetLockUserPage', { lockInfo, type: 1 });
      case 'VolumeSetting':
        return this.toWebPage(lockInfo, WEB_VIEW_TYPE.LOCK_VOLUME_SETTING);
      case 'SystemSetting':
        return this.toWebPage(lockInfo, WEB_VIEW_TYPE.LOCK_SETTING);
      case 'SupportBuyServices':
        return this.toWebPage(lockInfo, WEB_VIEW_TYPE.PAY_PKG_AVAILABLE_SERVICE);
      case 'ShareUser':
        return lockInfo.architectureType === D1 || lockInfo.architectureType === Tolvin
          ? this.tellNotSupported()
          : store.getShareUserList(lockInfo);
      case 'AIButler':
        return this.openButler(lockInfo);
      default:
        Log_W('No way leads from the feature -> ', code);
        return this.tellNotSupported();
    }
  }

  private tellNotSupported() {
    this.showHUDMessage(strings('lockDetailPage.lockFeaturesNotSupportTitle'));
  }

  private async openButler(lockInfo: CardDeviceInfoModel) {
    const isAdministrator = await this.store.isAdministrator(lockInfo);
    if (isAdministrator) {
      this.toWebPage(lockInfo, WEB_VIEW_TYPE.AI_BUTLER);
    } else if (isAdministrator === false) {
      this.showTip(strings('lockDetailPage.aiButlerNotAdminTip'));
    }
  }

  private async openUserList(lockInfo: CardDeviceInfoModel) {
    const answer = await this.whileLoading(
      LocalManagerController.getInstance().getUsersOfUnknownRole(lockInfo),
    );
    if (this.store.isLeft) {
      return;
    }
    if (answer.failure) {
      this.showTip(strings('common.dataErrorTitle'));
      return;
    }
    noteRole(lockInfo, answer.data);
    if (lockInfo.isPRW7Solution) {
      this.toH5UserListPage(lockInfo);
    } else {
      this.navigate('userListPage', { lockInfo, reloadData: this.reLoad });
    }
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
