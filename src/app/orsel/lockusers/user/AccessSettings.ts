import type { PendingUserChange } from '@orsel/cloud/api/responses/generalLock';
import type { LockUserRow } from '@orsel/cloud/api/responses/locks';
import type { CardDeviceInfoModel } from '@orsel/devices/CardDeviceInfoModel';
import { COLOR } from '@orsel/foundation/constants/COLOR';
import { remoteOperations } from '@orsel/foundation/constants/remoteOperations';
import { Config } from '@orsel/foundation/session/Config';
import type { BasePageStore } from '@orsel/framework/BasePageStore';
import { ADMINISTRATOR } from '@orsel/framework/lock/appUser';
import type { LiveLockData } from '@orsel/framework/lock/LiveLockData';
import { strings } from '@orsel/i18n/strings';
import { actionBound } from 'mobx';
import { checkLockReachable } from '../checkLockReachable';
import { showPendingChange } from '../showPendingChange';
import type { LockUserData } from './fetchUserData';
import { findPasswordTask, findPhoneTask } from './userTasks';

const {
  AddNewUser: ADD_USER,
  AddPasswordToOriginalUser: ADD_PASSWORD,
  ChangePasswordFromOriginalUser: CHANGE_PASSWORD,
  DeletePasswordFromOriginalUser: DELETE_PASSWORD,
} = remoteOperations.GENERAL_LOCK_USER_REMOTE_SETTING_TYPE;

type UserStore = BasePageStore & {
  readonly card: CardDeviceInfoModel;
  readonly user: LockUserRow;
  readonly liveData: LiveLockData<LockUserData>;
};

/**
 * Changes the phone number and password of a General lock user remotely. The lock applies a change when it
 * next connects to the cloud. Only one change can be pending.
 */
export class AccessSettings {
  constructor(private readonly store: UserStore) {}

  private get tasks(): readonly PendingUserChange[] {
    return this.store.liveData.value?.tasks ?? [];
  }

  get phoneTask(): PendingUserChange | undefined {
    return findPhoneTask(this.tasks, this.store.user);
  }

  get passwordTask(): PendingUserChange | undefined {
    return findPasswordTask(this.tasks, this.store.user);
  }

  get hasPassword(): boolean {
    return !!this.store.liveData.value?.detail?.passwordEnabled;
  }

  get canChangePhone(): boolean {
    const { supportShareUser, onlyAdminCanShareUser, appUserRole } = this.store.card;
    return supportShareUser && (!onlyAdminCanShareUser || appUserRole === ADMINISTRATOR);
  }

  @actionBound async changePhone(): Promise<void> {
    const { user, card, pageView, liveData } = this.store;
    const hasPhone = !!user.phoneNumber;
    if (this.phoneTask) {
      this.showPendingTask(this.phoneTask);
    } else if (this.passwordTask) {
      this.showOtherTaskPending();
    } else if (
      // If there is a number, the next screen can only delete it, and checks the connection itself.
      hasPhone ||
      !card.shareUserNeedDeviceKeepAlive ||
      (await checkLockReachable(this.store, card))
    ) {
      const invitedUsers = this.tasks.filter(({ optType }) => optType === ADD_USER);
      pageView.navigate('generalLockUserPhoneNumberPage', {
        enable: hasPhone,
        lockInfo: card,
        userInfo: user,
        userList: [...(liveData.value?.users ?? []), ...invitedUsers],
      });
    }
  }

  /** Users can only change their own password. */
  @actionBound async changePassword(): Promise<void> {
    const { user, pageView } = this.store;
    if (this.passwordTask) {
      this.showPendingTask(this.passwordTask);
    } else if (!user.userId || Number(user.userId) !== Number(Config.getInstance().getUserId())) {
      pageView.showHUDMessage(strings('lockUserDetailPage.modifyUserWaitingContent1'));
    } else if (this.phoneTask) {
      this.showOtherTaskPending();
    } else if (!this.hasPassword) {
      await this.openPasswordPage(ADD_PASSWORD);
    } else {
      pageView.showActionSheetPopup({
        headerTitle: strings('lockUserDetailPage.passwordTitle'),
        actions: [
          { title: strings('lockUserDetailPage.modifyPasswordTitle') },
          {
            title: strings('lockUserDetailPage.deletePasswordTitle'),
            color: COLOR.COLOR_DA1111,
          },
        ],
        actionPress: (index) =>
          void this.openPasswordPage(index === 0 ? CHANGE_PASSWORD : DELETE_PASSWORD),
      });
    }
  }

  private async openPasswordPage(operation: number) {
    const { user, card, pageView } = this.store;
    if (
      card.updateUserPasswordNeedDeviceKeepAlive &&
      !(await checkLockReachable(this.store, card))
    ) {
      return;
    }
    if (
      operation === DELETE_PASSWORD &&
      user.role === ADMINISTRATOR &&
      !card.canDeleteAdminPassword
    ) {
      pageView.showHUDMessage(strings('lockUserDetailPage.adminDeletePasswordTitle'));
      return;
    }
    pageView.navigate('generalLockUserPasswordPage', {
      operation,
      lockInfo: card,
      userInfo: user,
    });
  }

  private showPendingTask(task: PendingUserChange) {
    showPendingChange(this.store.pageView, task, 'lockUserDetailPage.modifyUserWaitingContent');
  }

  private showOtherTaskPending() {
    this.store.pageView.showHUDMessage(strings('lockUserDetailPage.modifyUserWaitingContent2'));
  }
}
