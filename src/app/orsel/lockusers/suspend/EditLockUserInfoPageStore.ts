import type { LockUserRow } from '@orsel/cloud/api/responses/locks';
import { identity } from '@orsel/foundation/constants/identity';
import { remoteOperations } from '@orsel/foundation/constants/remoteOperations';
import { BasePageStore } from '@orsel/framework/BasePageStore';
import { LiveLockData } from '@orsel/framework/lock/LiveLockData';
import {
  hasPendingUserChange,
  lockUserView,
  pendingName,
  withPendingName,
} from '@orsel/framework/lock/lockUserView';
import { suspensionState } from '@orsel/framework/lock/suspensionState';
import type { ParamsOf } from '@orsel/framework/routes';
import { getSuspensionCommands } from '@orsel/generallock/getSuspensionCommands';
import { cloudOf } from '@orsel/generallock/lockCloud';
import { strings } from '@orsel/i18n/strings';
import { tolvinLocks } from '@orsel/lockfamilies/LocalManagerController';
import { actionBound } from 'mobx';
import { userStatus } from '../userStatus';
import { Suspension } from './Suspension';
import { userTexts } from './userTexts';

type Params = ParamsOf<'editLockUserInfo'>;

const { AddNewUser } = remoteOperations.GENERAL_LOCK_USER_REMOTE_SETTING_TYPE;

export class EditLockUserInfoPageStore extends BasePageStore {
  readonly name = 'EditLockUserInfoPageStore';
  readonly liveData: LiveLockData<LockUserRow>;
  readonly suspension: Suspension<LockUserRow>;
  private otherNames: readonly string[] = [];

  constructor(private readonly params: Params) {
    super();
    const { userInfo, lockInfo: card } = params;
    // `tolvinLocks()` also loads the users of General locks.
    const locks = tolvinLocks();
    this.liveData = new LiveLockData<LockUserRow>(this, {
      card,
      fetch: async () => {
        const [userList, { data: invitedUsers = [] }] = await Promise.all([
          locks.getUserList(card, card.useKeyType),
          cloudOf(card).userTasks(AddNewUser),
        ]);
        if (userList.failure) {
          return userList;
        }
        const users = userList.data;
        this.otherNames = [
          ...users
            .filter(({ id }) => id !== userInfo.id)
            .flatMap((user) => [user.userName, pendingName(user) ?? user.userName]),
          ...invitedUsers.flatMap(({ toNickname }) => toNickname ?? []),
        ];
        return { data: users.find(({ id }) => id === userInfo.id) ?? this.user };
      },
      isPending: hasPendingUserChange,
      cachedValue: userInfo,
    });
    this.suspension = new Suspension(this, {
      card,
      liveData: this.liveData,
      cloud: getSuspensionCommands(card).users,
      idOf: ({ userName }) => userName,
      // `name` and `end` are the two parts of the text, for example "Robin: Waiting for lock to pause".
      describe: (user) =>
        strings('done.about', {
          name: lockUserView(user).title,
          // Not `lockUserView(user).state`, which may be a pending rename.
          end: userStatus({ state: suspensionState(user) }) ?? '',
        }),
      texts: userTexts(),
      feature: identity.USER_ACTION.ACTION_KEY_FEATURE_USER_MANAGE,
    });
  }

  override componentDidMount(): void {
    this.preventScreenCapture();
    this.liveData.refreshSilently();
  }

  get user(): LockUserRow {
    return this.liveData.value ?? this.params.userInfo;
  }

  /** The name that `rename` changes, or "Not Set". */
  get shownName(): string {
    const { displayName, userName } = this.user;
    return this.canRenameOnLock
      ? (pendingName(this.user) ?? userName)
      : displayName || strings('editLockUserInfoPage.passwordNotSetTitle');
  }

  /** True if the lock itself can rename its users. Otherwise only the cloud stores the new name. */
  private get canRenameOnLock(): boolean {
    const { lockInfo } = this.params;
    return lockInfo.isSupportUpdateLockUserName(lockInfo.currentVersion);
  }

  @actionBound changeAvatar(): void {
    const { userName: lockUserName, portrait: avatar } = this.user;
    const { lockInfo } = this.params;
    this.pageView.navigate('updateAvatar', {
      type: 'lockUserAvatar',
      lockInfo,
      lockUserName,
      avatar,
    });
  }

  @actionBound rename(): void {
    const { lockInfo } = this.params;
    const { id: userId, userName, displayName } = this.user;
    const { lockSn } = lockInfo;
    // Despite its name, this function receives the new value.
    const getNewValue = this.showNewName;
    if (this.canRenameOnLock) {
      this.pageView.navigate('editInfo', {
        type: 'changeLockLocalUserName',
        params: { lockSn, userName, userId },
        lockInfo,
        textValue: this.shownName,
        getTakenNames: () => this.otherNames,
        title: strings('editLockUserInfoPage.modifyUserNameTitle'),
        getNewValue,
      });
    } else {
      this.pageView.navigate('editInfo', {
        type: 'changeLockUserName',
        params: { lockSn, userName },
        lockInfo,
        textValue: displayName || userName,
        title: strings('editLockUserInfoPage.modifyRemarkNameTitle'),
        getNewValue,
      });
    }
  }

  @actionBound private showNewName(name: string): void {
    const { user } = this;
    this.liveData.setAcceptedValue(
      this.canRenameOnLock ? withPendingName(user, name) : { ...user, displayName: name },
    );
  }
}
