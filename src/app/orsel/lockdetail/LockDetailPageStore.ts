import type { DeviceUser } from '@orsel/cloud/api/responses/d1';
import type { LockVersion } from '@orsel/cloud/api/responses/locks';
import { cards } from '@orsel/devices/CardController';
import type { Container, FeatureButton } from '@orsel/devices/profiles/UIProfile';
import { EventType } from '@orsel/foundation/constants/EventType';
import { locks } from '@orsel/foundation/constants/locks';
import { remoteOperations } from '@orsel/foundation/constants/remoteOperations';
import { goBackWhenDeviceRemoved } from '@orsel/framework/devices/goBackWhenDeviceRemoved';
import { confirm } from '@orsel/framework/dialogs/confirm';
import { ADMINISTRATOR, isOutsideUnlockPeriod, saveAppUser } from '@orsel/framework/lock/appUser';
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
import {
  LOCK_POLL_INTERVAL_MS,
  LOCK_RETRY_INTERVAL_MS,
  type PollMethod,
} from './store/LockStoreWithStatus';
import { openRecords } from './store/openRecords';
import { recordBleUnlock } from './store/recordBleUnlock';
import {
  resolveSwitchPress,
  type SwitchCommand,
  type SwitchConfirmation,
} from './switches/switchPress';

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
    fetch: () => generalLocks().checkDeviceNewVersion(this.lockInfo),
    onSuccess: (version) => {
      this.deviceUpgradeInfo = version?.newVersion ? version : undefined;
    },
    intervalMs: LOCK_RETRY_INTERVAL_MS,
    shouldStopOnSuccess: true,
  });
  private readonly homeDetail = new Poll(this, {
    fetch: () => cards().getCardLockDetail(this.lockInfo),
    onSuccess: (detail) => {
      this.activeTime = detail?.activeTime;
    },
    intervalMs: LOCK_RETRY_INTERVAL_MS,
    shouldStopOnSuccess: true,
  });
  private readonly users = new Poll(this, {
    fetch: () => cloudOf(this.lockInfo).users(),
    onSuccess: (users) => this.onUsers(users),
    onFailure: (failure) => this.leaveIfLost(failure),
    intervalMs: LOCK_POLL_INTERVAL_MS,
    shouldStopOnSuccess: true,
  });

  protected override get rootStoreKey() {
    return this.name;
  }

  override componentWillMount(): void {
    super.componentWillMount();
    this.addListener(EventType.EVENT_TYPE_ON_CHANGE_DEVICE_NAME, (name) => {
      this.lockInfo.name = name;
    });
    this.addListener(EventType.EVENT_TYPE_ON_REFRESH_LOCK_USER_LIST, () => this.users.start());
    this.addListener(EventType.EVENT_TYPE_ON_BLE_UNLOCK_RESULT, () =>
      recordBleUnlock(this.lockInfo),
    );
    goBackWhenDeviceRemoved(this, this.lockInfo);
    this.reminders.listen();
    if (!this.isD1) {
      this.request(tolvinLocks().lockSupportBackupBattery(this.lockInfo), {
        isUserInitiated: false,
      });
    }
  }

  protected override refetch(way?: PollMethod): void {
    super.refetch(way);
    this.users.start();
    this.reminders.load();
    if (this.lockInfo.architectureType === locks.LOCK_ARCHITECTURE_TYPE.General) {
      this.firmware.start();
    }
    if (!this.isD1) {
      this.homeDetail.start();
    }
  }

  protected override stopPolling(): void {
    super.stopPolling();
    for (const asking of [this.users, this.firmware, this.homeDetail, this.reminders]) {
      asking.stop();
    }
  }

  private onUsers(users: readonly (ListedUser | DeviceUser)[]) {
    this.userListArray = users;
    const { lockInfo } = this;
    const user = saveAppUser(lockInfo, users);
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
      onSuccess: (isNeeded) => {
        if (isNeeded && !this.hadShowUserSetPwdPop) {
          this.hadShowUserSetPwdPop = true;
          this.pageView.renderUserSetPwdPop();
        }
      },
      isUserInitiated: false,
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
    const step = resolveSwitchPress(item, this.deviceStatus, this.statePoll.errorMessage);
    if (step && 'toast' in step) {
      this.pageView.showHUDMessage(step.toast);
    } else if (step && (await this.mayUseLockNow())) {
      this.confirmSwitch(step);
    }
  }

  /** Who may not open the door at this time may not switch anything either. */
  private async mayUseLockNow(): Promise<boolean> {
    const { lockInfo } = this;
    const { lockUserInfo: user } = lockInfo;
    if (!lockInfo.supportUnlockPeriod || lockInfo.appUserRole === ADMINISTRATOR) {
      return true;
    }
    const isLimited =
      !user || (await this.showLoadingWhile(isOutsideUnlockPeriod(lockInfo, user.id)));
    if (isLimited && !this.hasUserLeft) {
      this.pageView.showTip(
        strings(
          user
            ? 'lockDetailPage.unlock_period_limited_error_title'
            : 'common.getDataFailPopContent',
        ),
      );
    }
    return !isLimited && !this.hasUserLeft;
  }

  private async confirmSwitch({ command, enablesChildLock, ...question }: SwitchConfirmation) {
    if (!command) {
      this.pageView.showWarnPopup({ ...question, confirmBtnTxt: strings('common.confirmTxt') });
    } else if (await confirm(this.pageView, question)) {
      await this.sendSwitchCommand(command, enablesChildLock);
    }
  }

  private async sendSwitchCommand({ change, done }: SwitchCommand, closesChildLock = false) {
    const { lockInfo, deviceStatus } = this;
    const { lockUserInfo: user } = lockInfo;
    const order = generalLocks().setFeatureMode(lockInfo, deviceStatus, user, change);
    const onSuccess = () => {
      // Each switch as the cloud tells it from now on; what it was asked before is old.
      const states = Object.entries(change).map(([field, state]) => [
        field,
        state === OPENED ? OPENING : CLOSING,
      ]);
      this.statePoll.stop();
      this.deviceStatus = { ...this.deviceStatus, ...Object.fromEntries(states) };
      if (closesChildLock) {
        this.pageView.showWarnPopup({
          headerTitle: strings('common.tipTxt'),
          content: strings('lockDetailPage.childLockOpenTip'),
          confirmBtnTxt: strings('common.IKnowTxt'),
        });
      }
    };
    await this.submitChange(order, { messageIfUserLeft: done, onSuccess, delay: 0 });
    if (!this.isUnmounted) {
      // It tells what has come of the order, also when the answer got lost.
      this.getLockStatus();
    }
  }
}
