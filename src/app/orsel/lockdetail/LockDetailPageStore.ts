import type { DeviceUser } from '@orsel/cloud/api/responses/d1';
import type { LockVersion } from '@orsel/cloud/api/responses/locks';
import { cards } from '@orsel/devices/CardController';
import type { Container, FeatureButton } from '@orsel/devices/profiles/UIProfile';
import { EventType } from '@orsel/foundation/constants/EventType';
import { locks } from '@orsel/foundation/constants/locks';
import { remoteOperations } from '@orsel/foundation/constants/remoteOperations';
import { closeWithDevice } from '@orsel/framework/devices/goBackWhenDeviceRemoved';
import { askWhether } from '@orsel/framework/dialogs/confirm';
import { ADMINISTRATOR, isOutsideHisTime, noteUser } from '@orsel/framework/lock/appUser';
import { LockFeatures } from '@orsel/framework/lock/features/LockFeatures';
import { Poll } from '@orsel/framework/Poll';
import { generalLocks } from '@orsel/generallock/GeneralLocalManagerController';
import { cloudOf } from '@orsel/generallock/lockCloud';
import { strings } from '@orsel/i18n/strings';
import { tolvinLocks } from '@orsel/lockfamilies/LocalManagerController';
import type { ListedUser } from '@orsel/lockfamilies/tolvin/users';
import { observableRef } from 'mobx';
import { ServiceReminders } from './reminders/ServiceReminders';
import { disposeContainers } from './store/disposeContainers';
import { LockStoreWithRecords } from './store/LockStoreWithRecords';
import { GAP, SELDOM, type WayToAsk } from './store/LockStoreWithStatus';
import { noteBleUnlock } from './store/noteBleUnlock';
import { openRecords } from './store/openRecords';
import { type SwitchOrder, type SwitchQuestion, switchStep } from './switches/switchPress';

const { OPENED, OPENING, CLOSING } = remoteOperations.PARAMS_CONFIG.ENUM_STATUS;

/**
 * One lock: what the user sees of it and does with it. How its state and its records are kept current
 * stands in the classes below this one.
 */
export class LockDetailPageStore extends LockStoreWithRecords {
  readonly name = 'LockDetailPageStore';
  readonly features = new LockFeatures(this);
  readonly containers: readonly Container[] = disposeContainers(this.lockInfo);
  /** Nothing until the cloud has answered. */
  @observableRef accessor userListArray: readonly (ListedUser | DeviceUser)[] | undefined;
  /** Firmware that is newer than the lock's. */
  @observableRef accessor deviceUpgradeInfo: LockVersion | undefined;
  readonly reminders = new ServiceReminders(this, this.lockInfo);
  private hadShowUserSetPwdPop = false;

  private readonly firmware = new Poll(this, {
    ask: () => generalLocks().checkDeviceNewVersion(this.lockInfo),
    take: (version) => {
      this.deviceUpgradeInfo = version?.newVersion ? version : undefined;
    },
    gap: SELDOM,
    untilAnswered: true,
  });
  private readonly homeDetail = new Poll(this, {
    ask: () => cards().getCardLockDetail(this.lockInfo),
    take: (detail) => {
      this.activeTime = detail?.activeTime;
    },
    gap: SELDOM,
    untilAnswered: true,
  });
  private readonly users = new Poll(this, {
    ask: () => cloudOf(this.lockInfo).users(),
    take: (users) => this.onUsers(users),
    onFailure: (failure) => this.leaveIfLost(failure),
    gap: GAP,
    untilAnswered: true,
  });

  protected override get slot() {
    return this.name;
  }

  override componentWillMount(): void {
    super.componentWillMount();
    this.addListener(EventType.EVENT_TYPE_ON_CHANGE_DEVICE_NAME, (name) => {
      this.lockInfo.name = name;
    });
    this.addListener(EventType.EVENT_TYPE_ON_REFRESH_LOCK_USER_LIST, () => this.users.start());
    this.addListener(EventType.EVENT_TYPE_ON_BLE_UNLOCK_RESULT, () => noteBleUnlock(this.lockInfo));
    closeWithDevice(this, this.lockInfo);
    this.reminders.listen();
    if (!this.isD1) {
      this.request(tolvinLocks().lockSupportBackupBattery(this.lockInfo), { isAsked: false });
    }
  }

  protected override lookAgain(way?: WayToAsk): void {
    super.lookAgain(way);
    this.users.start();
    this.reminders.load();
    if (this.lockInfo.architectureType === locks.LOCK_ARCHITECTURE_TYPE.General) {
      this.firmware.start();
    }
    if (!this.isD1) {
      this.homeDetail.start();
    }
  }

  protected override stopAsking(): void {
    super.stopAsking();
    for (const asking of [this.users, this.firmware, this.homeDetail, this.reminders]) {
      asking.stop();
    }
  }

  private onUsers(users: readonly (ListedUser | DeviceUser)[]) {
    this.userListArray = users;
    const { lockInfo } = this;
    const user = noteUser(lockInfo, users);
    if (user && lockInfo.isPRW7Solution && user.role !== ADMINISTRATOR) {
      this.remindOfPassword(user);
    }
  }

  /** Once in a visit: the users are read again and again. */
  private remindOfPassword(user: ListedUser) {
    if (this.hadShowUserSetPwdPop) {
      return;
    }
    this.request(generalLocks().getUserNeedSetPwd(this.lockInfo, user), {
      take: (isNeeded) => {
        if (isNeeded && !this.hadShowUserSetPwdPop) {
          this.hadShowUserSetPwdPop = true;
          this.pageView.renderUserSetPwdPop();
        }
      },
      isAsked: false,
    });
  }

  // What the user does

  /** `code`: that of a tile, from the lock's UI profile. */
  openFeature(code = '') {
    return this.features.open(this.lockInfo, code);
  }

  openRecords(): void {
    openRecords(this.pageView, {
      lockInfo: this.lockInfo,
      hasDeviceDynamic: this.hasDeviceDynamic,
      hasUnreadWarning: this.showWarningRecordMask,
    });
  }

  async switchFeaturesMode(item: FeatureButton): Promise<void> {
    const step = switchStep(item, this.deviceStatus, this.state.reason);
    if (step && 'toast' in step) {
      this.pageView.showHUDMessage(step.toast);
    } else if (step && (await this.mayUseLockNow())) {
      this.askBeforeSwitching(step);
    }
  }

  /** Who may not open the door at this time may not switch anything either. */
  private async mayUseLockNow(): Promise<boolean> {
    const { lockInfo } = this;
    const { lockUserInfo: user } = lockInfo;
    if (!lockInfo.supportUnlockPeriod || lockInfo.appUserRole === ADMINISTRATOR) {
      return true;
    }
    const isLimited = !user || (await this.whileLoading(isOutsideHisTime(lockInfo, user.id)));
    if (isLimited && !this.isLeft) {
      this.pageView.showTip(
        strings(
          user
            ? 'lockDetailPage.unlock_period_limited_error_title'
            : 'common.getDataFailPopContent',
        ),
      );
    }
    return !isLimited && !this.isLeft;
  }

  private async askBeforeSwitching({ order, closesChildLock, ...question }: SwitchQuestion) {
    if (!order) {
      this.pageView.showWarnPopup({ ...question, confirmBtnTxt: strings('common.confirmTxt') });
    } else if (await askWhether(this.pageView, question)) {
      await this.orderChange(order, closesChildLock);
    }
  }

  private async orderChange({ change, done }: SwitchOrder, closesChildLock = false) {
    const { lockInfo, deviceStatus } = this;
    const { lockUserInfo: user } = lockInfo;
    const order = generalLocks().setFeatureMode(lockInfo, deviceStatus, user, change);
    const take = () => {
      // Each switch as the cloud tells it from now on; what it was asked before is old.
      const states = Object.entries(change).map(([field, state]) => [
        field,
        state === OPENED ? OPENING : CLOSING,
      ]);
      this.state.stop();
      this.deviceStatus = { ...this.deviceStatus, ...Object.fromEntries(states) };
      if (closesChildLock) {
        this.pageView.showWarnPopup({
          headerTitle: strings('common.tipTxt'),
          content: strings('lockDetailPage.childLockOpenTip'),
          confirmBtnTxt: strings('common.IKnowTxt'),
        });
      }
    };
    await this.order(order, { done, take, delay: 0 });
    if (!this.hasEnded) {
      // It tells what has come of the order, also when the answer got lost.
      this.getLockStatus();
    }
  }
}
