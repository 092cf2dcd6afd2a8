import type { DeviceUser } from '@orsel/cloud/api/answers/d1';
import type { LockVersion } from '@orsel/cloud/api/answers/locks';
import { CardController } from '@orsel/devices/CardController';
import type { Container, FeatureButton } from '@orsel/devices/profiles/UIProfile';
import { EventType } from '@orsel/foundation/constants/EventType';
import { locks } from '@orsel/foundation/constants/locks';
import { Config } from '@orsel/foundation/session/Config';
import { BleUnlock } from '@orsel/framework/bleunlock/BleUnlock';
import { ADMINISTRATOR, isOutsideHisTime } from '@orsel/framework/lock/appUser';
import { Poll } from '@orsel/framework/Poll';
import { whenReconnected } from '@orsel/framework/whenReconnected';
import { GeneralLocalManagerController } from '@orsel/generallock/GeneralLocalManagerController';
import { cloudOf } from '@orsel/generallock/lockCloud';
import type { FeatureChange } from '@orsel/generallock/lockStatus';
import { strings } from '@orsel/i18n/strings';
import { LocalManagerController } from '@orsel/lockfamilies/LocalManagerController';
import type { ListedUser } from '@orsel/lockfamilies/localmanager/users';
import { observableRef } from 'mobx';
import { ServiceReminders } from './reminders/ServiceReminders';
import { disposeContainers } from './store/disposeContainers';
import { LockStoreWithRecords } from './store/LockStoreWithRecords';
import { GAP } from './store/LockStoreWithStatus';
import { noteBleUnlock } from './store/noteBleUnlock';
import { openRecords } from './store/openRecords';
import { type SwitchQuestion, switchStep } from './switches/switchStep';

const generalLocks = () => GeneralLocalManagerController.getInstance();

/**
 * One lock: what the user sees of it and does with it. How its state and its records are kept current
 * stands in the classes below this one.
 */
export class LockDetailPageStore extends LockStoreWithRecords {
  readonly name = 'LockDetailPageStore';
  override readonly bleUnlock = new BleUnlock(this, () => noteBleUnlock(this.lockInfo));
  readonly containers: readonly Container[] = disposeContainers(this.lockInfo);
  /** Nothing until the cloud has answered. */
  @observableRef accessor userListArray: readonly (ListedUser | DeviceUser)[] | undefined;
  /** Firmware that is newer than the lock's. */
  @observableRef accessor deviceUpgradeInfo: LockVersion | undefined;
  readonly reminders = new ServiceReminders(this, this.lockInfo);
  /** The signed-in user, once they have been found among the lock's users. */
  private currentUserInfo: ListedUser | undefined;

  private readonly users = new Poll(this, {
    ask: () => cloudOf(this.lockInfo).users(),
    take: (users) => this.onUsers(users),
    gap: GAP,
    untilAnswered: true,
  });

  protected override get slot() {
    return this.name;
  }

  override componentWillMount(): void {
    super.componentWillMount();
    this.addListener(EventType.EVENT_TYPE_ON_CHANGE_DEVICE_NAME, (name) =>
      this.pageView.changeDeviceName(name),
    );
    this.users.start();
    this.reminders.listen();
    this.lookUpLock();
    whenReconnected(this, () => {
      this.reminders.load();
      this.lookUpLock();
    });
  }

  /** What is asked for once and not followed. */
  private lookUpLock() {
    if (this.isD1) {
      return;
    }
    const { lockInfo } = this;
    if (lockInfo.architectureType === locks.LOCK_ARCHITECTURE_TYPE.General) {
      this.request(generalLocks().checkDeviceNewVersion(lockInfo), (version) => {
        this.deviceUpgradeInfo = version?.newVersion ? version : undefined;
      });
    }
    this.request(CardController.getInstance().getCardLockDetail(lockInfo), (detail) => {
      this.activeTime = detail?.activeTime;
    });
    this.request(LocalManagerController.getInstance().lockSupportBackupBattery(lockInfo));
  }

  /** Back from a screen that may have changed them. */
  override reLoad(): void {
    this.users.start();
  }

  override onRefreshHandle(): void {
    super.onRefreshHandle();
    this.reminders.load();
  }

  protected override stopAsking(): void {
    super.stopAsking();
    this.users.stop();
  }

  private onUsers(users: readonly (ListedUser | DeviceUser)[]) {
    this.userListArray = users;
    const account = Config.getInstance().getAccount();
    const user = users
      .filter((one) => 'currentUser' in one)
      .find((one) => (one.phoneNumber && one.phoneNumber === account) || one.currentUser);
    if (!user) {
      return;
    }
    const { lockInfo } = this;
    this.currentUserInfo = user;
    lockInfo.appUserRole = user.role || 0;
    lockInfo.lockUserInfo = user;
    if (lockInfo.isPRW7Solution && user.role !== ADMINISTRATOR) {
      this.request(generalLocks().getUserNeedSetPwd(lockInfo, user), (isNeeded) => {
        if (isNeeded) {
          this.pageView.renderUserSetPwdPop();
        }
      });
    }
  }

  // What the user does

  /** `code`: that of a tile, from the lock's UI profile. */
  openFeature(code = '') {
    return this.pageView.featuresOnPress(this.lockInfo, code);
  }

  openRecords(): void {
    openRecords(this.pageView, {
      lockInfo: this.lockInfo,
      hasDeviceDynamic: this.hasDeviceDynamic,
      hasUnreadWarning: this.showWarningRecordMask,
      reloadData: () => this.getLastRecord(),
    });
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
    const { lockInfo, currentUserInfo: user } = this;
    if (!lockInfo.supportUnlockPeriod || lockInfo.appUserRole === ADMINISTRATOR) {
      return true;
    }
    const isLimited =
      !user || (await this.whileLoading(isOutsideHisTime(lockInfo.deviceId, user.id)));
    if (isLimited && !this.hasEnded) {
      this.pageView.showWarnPopup({
        headerTitle: strings('common.tipTxt'),
        content: strings(
          user
            ? 'lockDetailPage.unlock_period_limited_error_title'
            : 'common.getDataFailPopContent',
        ),
        confirmBtnTxt: strings('common.confirmTxt'),
      });
    }
    return !isLimited && !this.hasEnded;
  }

  private askBeforeSwitching({ change, closesChildLock, ...question }: SwitchQuestion) {
    this.pageView.showWarnPopup({
      ...question,
      canBtnTxt: change && strings('common.cancelTxt'),
      confirmBtnTxt: strings('common.confirmTxt'),
      confirmBtnOnPress: change && (() => this.orderChange(change, closesChildLock)),
    });
  }

  private orderChange(change: FeatureChange, closesChildLock = false) {
    const { lockInfo, deviceStatus, currentUserInfo } = this;
    const order = generalLocks().setFeatureMode(lockInfo, deviceStatus, currentUserInfo, change);
    const told = this.request(order, () => {
      if (closesChildLock) {
        this.pageView.showWarnPopup({
          headerTitle: strings('common.tipTxt'),
          content: strings('lockDetailPage.childLockOpenTip'),
          confirmBtnTxt: strings('common.IKnowTxt'),
        });
      }
      this.getLockStatus();
    });
    this.whileLoading(told, { delay: 0 });
  }
}
