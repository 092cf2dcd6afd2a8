import type { PendingUserChange } from '@orsel/cloud/api/responses/generalLock';
import type { CardDeviceInfoModel } from '@orsel/devices/CardDeviceInfoModel';
import { EventType } from '@orsel/foundation/constants/EventType';
import { locks } from '@orsel/foundation/constants/locks';
import { notifications } from '@orsel/foundation/constants/notifications';
import { remoteOperations } from '@orsel/foundation/constants/remoteOperations';
import type { Operation } from '@orsel/foundation/results/Outcome';
import { BasePageStore } from '@orsel/framework/BasePageStore';
import { ADMINISTRATOR } from '@orsel/framework/lock/appUser';
import { LockFeatures } from '@orsel/framework/lock/features/LockFeatures';
import { LiveLockData } from '@orsel/framework/lock/LiveLockData';
import { lastKnown } from '@orsel/framework/lock/lastKnown';
import { showAddPhoneResult } from '@orsel/framework/lock/showAddPhoneResult';
import { isAboutOtherLock } from '@orsel/framework/lock/whenLockPushArrives';
import { cloudOf } from '@orsel/generallock/lockCloud';
import { strings } from '@orsel/i18n/strings';
import { actionBound } from 'mobx';
import { hasPendingChange, isD1User, isNotD1User, type UserListRow } from './rows';

const { D1, General } = locks.LOCK_ARCHITECTURE_TYPE;
const { AddNewUser } = remoteOperations.GENERAL_LOCK_USER_REMOTE_SETTING_TYPE;

/** The cloud needs this long to list a user that the lock has just added. */
const LIST_UPDATE_DELAY_MS = 1000;

export class UserListPageStore extends BasePageStore {
  readonly name = 'UserListPageStore';
  readonly users: LiveLockData<readonly UserListRow[]>;
  private readonly features = new LockFeatures(this);
  /** Undefined until the first response. */
  private invitedUsers: readonly PendingUserChange[] | undefined;

  constructor(readonly card: CardDeviceInfoModel) {
    super();
    this.users = new LiveLockData<readonly UserListRow[]>(this, {
      card,
      fetch: () => this.fetchRows(),
      isPending: (rows) => rows.some(hasPendingChange),
      cachedValue: lastKnown(card).users,
    });
  }

  override componentDidMount(): void {
    if (this.users.value) {
      this.users.refreshSilently();
    } else {
      this.users.load();
    }
    this.addListener(EventType.EVENT_TYPE_ON_DEVICE_USER_GONE, (uid) => this.removeUser(uid));
    this.addListener(EventType.EVENT_TYPE_ON_RECEIVE_PUSH_MESSAGE, (push) => {
      const isAddPhoneResult = push.type === notifications.HOME_PUSH_TYPE_REMOTE_ADD_PHONE_RESULT;
      if (isAddPhoneResult && this.isGeneral && !isAboutOtherLock(push, this.card)) {
        showAddPhoneResult(this.pageView, this.card, push.data);
        this.runAfter(LIST_UPDATE_DELAY_MS, this.users.refreshSilently);
      }
    });
  }

  /** Hides a deleted user at once, because the cloud is only queried when the screen is focused. */
  private removeUser(uid: string | number) {
    const { value: rows } = this.users;
    if (rows) {
      this.users.setAcceptedValue(rows.filter((row) => !isD1User(row) || row.uid !== uid));
    }
  }

  private async fetchRows(): Operation<readonly UserListRow[]> {
    const cloud = cloudOf(this.card);
    const [users, invitedUsers] = await Promise.all([cloud.users(), cloud.userTasks(AddNewUser)]);
    if (users.failure) {
      return users;
    }
    if (invitedUsers.failure && (!this.invitedUsers || this.users.state === 'loading')) {
      // Shows the failure, because the list may lack invited users.
      await this.request(Promise.resolve(invitedUsers));
    }
    this.invitedUsers = invitedUsers.data ?? this.invitedUsers ?? [];
    return { data: [...users.data, ...this.invitedUsers] };
  }

  private get isGeneral(): boolean {
    return this.card.architectureType === General;
  }

  /** Some General locks have a share button instead. */
  get canAddUser(): boolean {
    const { architectureType, master, supportShareUser, supportShowShareUserButton } = this.card;
    return architectureType === D1
      ? master
      : this.isGeneral && supportShareUser && !supportShowShareUserButton;
  }

  get canShare(): boolean {
    const { supportShareUser, supportShowShareUserButton, onlyAdminCanShareUser } = this.card;
    const isAllowed = !onlyAdminCanShareUser || this.card.appUserRole === ADMINISTRATOR;
    return this.isGeneral && supportShareUser && supportShowShareUserButton && isAllowed;
  }

  @actionBound shareLock() {
    return this.features.open(this.card, 'ShareUser');
  }

  @actionBound addUser(): void {
    const { card: lockInfo, pageView, isGeneral } = this;
    const users = this.users.value ?? [];
    if (users.length >= (isGeneral ? locks.LOCK_MAX_USERS : locks.DEFAULT_MAX_USERS)) {
      pageView.showWarnPopup({
        content: strings('lockUserListPage.userCountLimitTitle'),
        confirmBtnTxt: strings('common.confirmTxt'),
      });
    } else if (isGeneral) {
      pageView.navigate('generalLockAddLockUserPage', {
        lockInfo,
        userList: users.filter(isNotD1User),
      });
    } else {
      pageView.navigate('addLockUser', { lockInfo, userList: users.filter(isD1User) });
    }
  }
}
