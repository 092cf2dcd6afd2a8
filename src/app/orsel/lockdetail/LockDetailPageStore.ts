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
import { reportBleUnlock } from './store/reportBleUnlock';
import {
  resolveSwitchPress,
  type SwitchCommand,
  type SwitchConfirmation,
} from './switches/switchPress';

const { OPENED, OPENING, CLOSING } = remoteOperations.PARAMS_CONFIG.ENUM_STATUS;

/** Store of a lock's screen. The base classes poll the lock's status and records. */
export class LockDetailPageStore extends LockStoreWithRecords {
  readonly name = 'LockDetailPageStore';
  readonly features = new LockFeatures(this);
  readonly containers: readonly Container[] = disposeContainers(this.lockInfo);
  @observableRef accessor userListArray: readonly (ListedUser | DeviceUser)[] | undefined;
  /** The available firmware update, if there is one. */
  @observableRef accessor deviceUpgradeInfo: LockVersion | undefined;
  readonly reminders = new ServiceReminders(this, this.lockInfo);
  private hasShownPasswordReminder = false;

  private readonly firmware = new Poll(this, {
    fetch: () => generalLocks().checkDeviceNewVersion(this.lockInfo),
    onSuccess: (version) => {
      this.deviceUpgradeInfo = version?.newVersion ? version : undefined;
    },
    intervalMs: LOCK_RETRY_INTERVAL_MS,
    shouldStopOnSuccess: true,
  });
  private readonly lastContact = new Poll(this, {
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
    onFailure: (failure) => this.leaveIfAccessLost(failure),
    intervalMs: LOCK_POLL_INTERVAL_MS,
    shouldStopOnSuccess: true,
  });

  /** This key is fixed. Unlike most others, it starts with a capital letter. */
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
      reportBleUnlock(this.lockInfo),
    );
    goBackWhenDeviceRemoved(this, this.lockInfo);
    this.reminders.listen();
    if (!this.isD1) {
      // Only sent to detect failures such as an ended session.
      this.request(tolvinLocks().lockSupportBackupBattery(this.lockInfo), {
        isBackground: true,
      });
    }
  }

  protected override refetch(method?: PollMethod): void {
    super.refetch(method);
    this.users.start();
    this.reminders.load();
    if (this.lockInfo.architectureType === locks.LOCK_ARCHITECTURE_TYPE.General) {
      this.firmware.start();
    }
    if (!this.isD1) {
      this.lastContact.start();
    }
  }

  protected override stopPolling(): void {
    super.stopPolling();
    for (const poll of [this.users, this.firmware, this.lastContact, this.reminders]) {
      poll.stop();
    }
  }

  private onUsers(users: readonly (ListedUser | DeviceUser)[]) {
    this.userListArray = users;
    const { lockInfo } = this;
    const user = saveAppUser(lockInfo, users);
    // The reminder opens a web page that only PRW7 locks have.
    if (user && lockInfo.isPRW7Solution && user.role !== ADMINISTRATOR) {
      this.remindToSetPassword(user);
    }
  }

  private remindToSetPassword(user: ListedUser) {
    if (this.hasShownPasswordReminder) {
      return;
    }
    this.request(generalLocks().getUserNeedSetPwd(this.lockInfo, user), {
      onSuccess: (isNeeded) => {
        if (isNeeded && !this.hasShownPasswordReminder) {
          this.hasShownPasswordReminder = true;
          this.pageView.renderUserSetPwdPop();
        }
      },
      isBackground: true,
    });
  }

  // User actions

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

  /** Handles a press on a switch such as the child lock. */
  async switchFeaturesMode(item: FeatureButton): Promise<void> {
    const result = resolveSwitchPress(item, this.deviceStatus, this.statePoll.errorMessage);
    if (result && 'toast' in result) {
      this.pageView.showHUDMessage(result.toast);
    } else if (result && (await this.canUseLockNow())) {
      this.confirmSwitch(result);
    }
  }

  /** Returns whether the user can use the switches now, and shows the reason if not. */
  private async canUseLockNow(): Promise<boolean> {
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

  private async confirmSwitch({ command, enablesChildLock, ...popup }: SwitchConfirmation) {
    if (!command) {
      this.pageView.showWarnPopup({ ...popup, confirmBtnTxt: strings('common.confirmTxt') });
    } else if (await confirm(this.pageView, popup)) {
      await this.sendSwitchCommand(command, enablesChildLock);
    }
  }

  private async sendSwitchCommand(
    { change, successMessage }: SwitchCommand,
    enablesChildLock = false,
  ) {
    const { lockInfo, deviceStatus } = this;
    const { lockUserInfo: user } = lockInfo;
    const request = generalLocks().setFeatureMode(lockInfo, deviceStatus, user, change);
    const onSuccess = () => {
      // Shows the switches as changing. Stops polling first, because a pending response would undo this.
      const states = Object.entries(change).map(([field, state]) => [
        field,
        state === OPENED ? OPENING : CLOSING,
      ]);
      this.statePoll.stop();
      this.deviceStatus = { ...this.deviceStatus, ...Object.fromEntries(states) };
      if (enablesChildLock) {
        this.pageView.showWarnPopup({
          headerTitle: strings('common.tipTxt'),
          content: strings('lockDetailPage.childLockOpenTip'),
          confirmBtnTxt: strings('common.IKnowTxt'),
        });
      }
    };
    await this.submitChange(request, { messageIfUserLeft: successMessage, onSuccess, delay: 0 });
    if (!this.isUnmounted) {
      // Shows the result of the command, even if its response was lost.
      this.getLockStatus();
    }
  }
}
