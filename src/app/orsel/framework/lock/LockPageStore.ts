import type { CardDeviceInfoModel } from '@orsel/devices/CardDeviceInfoModel';
import { COLOR } from '@orsel/foundation/constants/COLOR';
import { featuresProfile } from '@orsel/foundation/constants/featuresProfile';
import { GeneralLocalManagerController } from '@orsel/generallock/GeneralLocalManagerController';
import type { SettingOfLock } from '@orsel/generallock/remoteSettings';
import { strings } from '@orsel/i18n/strings';
import { BasePageStore } from '../BasePageStore';
import { BleUnlock } from '../bleunlock/BleUnlock';
import { ADMINISTRATOR } from './appUser';
import type { LockComponent } from './LockComponent';
import type { LockStore } from './LockStore';
import { LockUserPurpose } from './LockUserPurpose';
import { answerVisitor, openVideo } from './videoEntry';

const { VideoRemoteLook } = featuresProfile.FEATURES_PROFILE.RemoteSetOptType;

const generalLocks = () => GeneralLocalManagerController.getInstance();

/** Base of the stores of a lock's screens: the checks before what a lock offers. */
export abstract class LockPageStore<View extends LockComponent = LockComponent>
  extends BasePageStore<View>
  implements LockStore
{
  readonly bleUnlock = new BleUnlock(this);

  override componentWillMount(options?: { requireNetInfo: boolean }): void {
    super.componentWillMount(options);
    this.bleUnlock.listen();
  }

  // General locks. What the checks learn of the user they write into the card.

  /** Finds out who the signed-in user is on the lock and goes on to what `purpose` stands for. */
  async getCurrentLockUserInfo(lockInfo: CardDeviceInfoModel, purpose: number): Promise<void> {
    const found = await this.whileLoading(generalLocks().getCurrentLockUserInfo(lockInfo));
    if (this.hasEnded) {
      return;
    }
    if (purpose === LockUserPurpose.VISITOR) {
      if (found) {
        await answerVisitor(this, lockInfo, found.userInfo);
      }
    } else if (this.isLeft) {
      return;
    } else if (!found) {
      this.pageView.showTip(strings('common.getDataFailPopContent'));
    } else if (purpose === LockUserPurpose.THEME) {
      this.pageView.toCustomThemeInfoPage(found);
    } else if (purpose === LockUserPurpose.TEMP_PASSWORD) {
      this.pageView.toH5TempPasswordPage(found);
    }
  }

  /**
   * Whether the signed-in user administers the lock. Gives nothing when that can't be found out, which
   * they are told, or when they have gone elsewhere.
   */
  async isAdministrator(lockInfo: CardDeviceInfoModel): Promise<boolean | undefined> {
    if (lockInfo.appUserRole) {
      return lockInfo.appUserRole === ADMINISTRATOR;
    }
    const found = await this.whileLoading(generalLocks().getCurrentLockUserInfo(lockInfo));
    if (this.isLeft) {
      return undefined;
    }
    if (!found) {
      this.pageView.showTip(strings('common.getDataFailPopContent'));
      return undefined;
    }
    return found.userInfo?.role === ADMINISTRATOR;
  }

  /** The way to sharing the lock, for whoever may. */
  getShareUserList(lockInfo: CardDeviceInfoModel): Promise<void> {
    return this.whileLoading(this.share(lockInfo));
  }

  private async share(lockInfo: CardDeviceInfoModel) {
    if (lockInfo.onlyAdminCanShareUser) {
      const isAdministrator = await this.isAdministrator(lockInfo);
      if (isAdministrator === false) {
        this.pageView.showHUDMessage(strings('cardHomePage.shareDeviceWarningTip'));
      }
      if (!isAdministrator) {
        return;
      }
    }
    if (lockInfo.shareUserNeedDeviceKeepAlive && !(await this.getDeviceKeepAlive(lockInfo))) {
      return;
    }
    await this.request(generalLocks().getShareUserList(lockInfo), (users) => {
      if (!this.isLeft) {
        this.pageView.toSelectShareUserPage({ ...users, lockInfo });
      }
    });
  }

  /** Whether the lock can be reached at once; if not, the user is told why. */
  async getDeviceKeepAlive(lockInfo: CardDeviceInfoModel): Promise<boolean> {
    const check = generalLocks().checkKeepAlive(lockInfo);
    await this.request(check);
    return (await check).failure === undefined;
  }

  /** For locks whose video is a web page: to a waiting visitor, else (`monitor`) to the door. */
  requestRemoteUnlockTaskExist(device: CardDeviceInfoModel, monitor = false): Promise<void> {
    return openVideo(this, device, monitor);
  }

  // For the other locks

  /** Whether the door's camera may be looked through from afar, by the lock's own setting. */
  getRemoteLookIsOpen(lockInfo: CardDeviceInfoModel): Promise<void> {
    const setting = generalLocks().getRemoteParamsSetByOptType(lockInfo, VideoRemoteLook);
    return this.whileLoading(this.request(setting, (found) => this.offerMonitoring(found)));
  }

  /** To the visitor at the door, or to the door itself. */
  getRemoteRequestExist(lockInfo: CardDeviceInfoModel): Promise<void> {
    return this.whileLoading(this.lookAtDoor(lockInfo));
  }

  private async lookAtDoor(lockInfo: CardDeviceInfoModel) {
    const question = generalLocks().getGeneralLockRemoteUnlockTask(lockInfo);
    await this.request(question);
    const { data: visit } = await question;
    if (!visit || this.isLeft) {
      return;
    }
    if (visit.remoteTask) {
      this.pageView.toRemoteUnlockPage(lockInfo);
    } else {
      await this.pageView.remoteOptPress(lockInfo);
    }
  }

  private offerMonitoring({ status, lockInfo }: SettingOfLock) {
    if (this.isLeft) {
      return;
    }
    if (status === '1') {
      this.pageView.toRemoteOptPage(lockInfo);
      return;
    }
    this.pageView.showWarnPopup({
      headerTitle: strings('common.remoteManagePopTitle'),
      content: strings('common.remoteManagePopContent'),
      canBtnTxt: strings('common.remoteManagePopConfirmButtonTitle'),
      canBtnColor: COLOR.COLOR_FF0000,
      canBtnOnPress: () => this.pageView.toRemoteSetLockPage(lockInfo),
      confirmBtnTxt: strings('common.remoteManagePopCancelButtonTitle'),
    });
  }
}
