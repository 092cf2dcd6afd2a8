import type { DeviceUser } from '@orsel/cloud/api/answers/d1';
import type { LockHomeDetail, LockVersion } from '@orsel/cloud/api/answers/locks';
import { DomainType } from '@orsel/foundation/constants/DomainType';
import { EventType } from '@orsel/foundation/constants/EventType';
import { locks } from '@orsel/foundation/constants/locks';
import { Config } from '@orsel/foundation/session/Config';
import { ADMINISTRATOR } from '@orsel/framework/lockentry/appUser';
import { GeneralLocalManagerController } from '@orsel/generallock/GeneralLocalManagerController';
import { CardController } from '@orsel/home/devices/CardController';
import type { CardDeviceInfoModel } from '@orsel/home/devices/CardDeviceInfoModel';
import type { Container, FeatureButton } from '@orsel/home/devices/profiles/UIProfile';
import { strings } from '@orsel/i18n/strings';
import { LocalManagerController } from '@orsel/lockfamilies/LocalManagerController';
import type { ListedUser } from '@orsel/lockfamilies/localmanager/users';
import { SmartLockLocalController } from '@orsel/lockfamilies/SmartLockLocalController';
import { device } from '@platform/device';
import { observableRef } from 'mobx';
import { disposeContainers } from './store/disposeContainers';
import { LockStoreWithRecords } from './store/LockStoreWithRecords';
import { noteBleUnlock } from './store/noteBleUnlock';
import { openRecords } from './store/openRecords';
import { RepeatedQuestion } from './store/RepeatedQuestion';
import { type SwitchQuestion, switchStep } from './switches/switchStep';

/**
 * One lock: what the user sees of it and does with it. How its state and its records are kept current
 * stands in the classes below this one.
 */
export class LockDetailPageStore extends LockStoreWithRecords {
  readonly name = 'LockDetailPageStore';
  readonly containers: readonly Container[];
  /** Nothing until the cloud has answered. */
  @observableRef accessor userListArray: readonly (ListedUser | DeviceUser)[] | undefined;
  /** Firmware that is newer than the lock's. */
  @observableRef accessor deviceUpgradeInfo: LockVersion | undefined;
  /** The signed-in user, once they have been found among the lock's users. */
  private currentUserInfo: ListedUser | undefined;

  private readonly users = new RepeatedQuestion<readonly ListedUser[]>(this, (users) =>
    this.onUsers(users),
  );
  private readonly d1Users = new RepeatedQuestion<{ data?: readonly DeviceUser[] | null }>(
    this,
    ({ data }) => {
      this.userListArray = data ?? [];
    },
  );

  protected override results = {
    [DomainType.GENERAL_LOCK_LOCAL_GET_USER_NEED_SET_PWD]: (isNeeded: boolean) => {
      if (isNeeded) {
        this.pageView.renderUserSetPwdPop();
      }
    },
    [DomainType.GENERAL_LOCK_LOCAL_SUBMIT_LOCK_PARAMS_CONFIG]: (change: { openM_Child: boolean }) =>
      this.onLockAsked(change.openM_Child),
    [DomainType.CHECK_DEVICE_NEW_VERSION]: (version?: LockVersion) => {
      this.deviceUpgradeInfo = version?.newVersion ? version : undefined;
    },
    [DomainType.CARD_GET_LOCK_DETAIL]: (detail?: LockHomeDetail) => {
      this.activeTime = detail?.activeTime;
    },
  };

  constructor(lockInfo: CardDeviceInfoModel) {
    super(lockInfo);
    this.containers = disposeContainers(
      lockInfo,
      ({ ShowMinAppVersion: minimum, ShowMaxAppVersion: maximum }) =>
        (!minimum || this.compareVersionV2(device.appVersion, minimum) >= 0) &&
        (!maximum || this.compareVersionV2(device.appVersion, maximum) <= 0),
    );
  }

  protected override get slot() {
    return this.name;
  }

  override componentWillMount(): void {
    super.componentWillMount();
    this.addListener(EventType.EVENT_TYPE_ON_CHANGE_DEVICE_NAME, (name: string) =>
      this.pageView.changeDeviceName(name),
    );
    this.askAnew();
    if (this.isD1) {
      return;
    }
    const { lockInfo } = this;
    if (lockInfo.architectureType === locks.LOCK_ARCHITECTURE_TYPE.General) {
      GeneralLocalManagerController.getInstance().checkDeviceNewVersion(this, lockInfo);
    }
    CardController.getInstance().getCardLockDetail(this, lockInfo);
    LocalManagerController.getInstance().lockSupportBackupBattery(this, lockInfo);
  }

  /** What the user may do here hangs on the lock's users: they are asked for until they have come. */
  protected override askAnew(): void {
    super.askAnew();
    if (!this.userListArray) {
      this.getUserList();
    }
  }

  private getUserList() {
    const { lockInfo } = this;
    if (this.isD1) {
      const d1Locks = SmartLockLocalController.getInstance();
      d1Locks.getLockUserList(this.d1Users.next(), lockInfo.lockSn);
    } else {
      const otherLocks = LocalManagerController.getInstance();
      otherLocks.getUserList(this.users.next(), lockInfo, lockInfo.useKeyType);
    }
  }

  private onUsers(users: readonly ListedUser[]) {
    this.userListArray = users;
    const account = Config.getInstance().getAccount();
    const user = users.find(
      ({ phoneNumber, currentUser }) => (phoneNumber && phoneNumber === account) || currentUser,
    );
    if (!user) {
      return;
    }
    const { lockInfo } = this;
    this.currentUserInfo = user;
    lockInfo.appUserRole = user.role || 0;
    lockInfo.lockUserInfo = user;
    if (lockInfo.isPRW7Solution && user.role !== ADMINISTRATOR) {
      GeneralLocalManagerController.getInstance().getUserNeedSetPwd(this, lockInfo, user);
    }
  }

  // What the user does

  /** `code`: that of a tile, from the lock's UI profile. */
  openFeature(code = ''): void {
    this.pageView.featuresOnPress(this.lockInfo, code);
  }

  openRecords(): void {
    openRecords(this.pageView, {
      lockInfo: this.lockInfo,
      hasDeviceDynamic: this.hasDeviceDynamic,
      hasUnreadWarning: this.showWarningRecordMask,
      reloadData: () => undefined,
    });
  }

  override onBleUnlockResult(code: number): void {
    super.onBleUnlockResult(code);
    noteBleUnlock(this.lockInfo);
  }

  async switchFeaturesMode(item: FeatureButton): Promise<void> {
    const step = switchStep(item, this.deviceStatus);
    if (step && 'toast' in step) {
      this.pageView.showHUDMessage(step.toast);
    } else if (step && (await this.mayUseLockNow())) {
      this.askBeforeSwitching(step);
    }
  }

  /** Who may not open the door at this time may not switch anything either. */
  private async mayUseLockNow(): Promise<boolean> {
    const { supportUnlockPeriod, appUserRole, deviceId } = this.lockInfo;
    if (!supportUnlockPeriod || appUserRole === ADMINISTRATOR) {
      return true;
    }
    const user = this.currentUserInfo;
    if (!user) {
      return false;
    }
    const isLimited = await this.pageView.whileLoading(
      this.getCurrentUserIsUnlockLimited(deviceId, user.id),
    );
    if (isLimited) {
      this.pageView.showWarnPopup({
        headerTitle: strings('common.tipTxt'),
        content: strings('lockDetailPage.unlock_period_limited_error_title'),
        confirmBtnTxt: strings('common.confirmTxt'),
      });
    }
    return !isLimited;
  }

  private askBeforeSwitching({ change, closesChildLock, ...question }: SwitchQuestion) {
    this.pageView.showWarnPopup({
      ...question,
      canBtnTxt: change && strings('common.cancelTxt'),
      confirmBtnTxt: strings('common.confirmTxt'),
      confirmBtnOnPress: () => {
        if (change) {
          this.pageView.showHUDLoading({ delay: 0 });
          GeneralLocalManagerController.getInstance().setFeatureMode(
            this,
            this.lockInfo,
            this.deviceStatus,
            this.currentUserInfo,
            change,
            closesChildLock,
          );
        }
      },
    });
  }

  private onLockAsked(closesChildLock: boolean) {
    if (closesChildLock) {
      this.pageView.showWarnPopup({
        headerTitle: strings('common.tipTxt'),
        content: strings('lockDetailPage.childLockOpenTip'),
        confirmBtnTxt: strings('common.IKnowTxt'),
      });
    }
    this.getLockStatus();
  }
}
