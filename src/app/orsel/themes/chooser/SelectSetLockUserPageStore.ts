/*
 * Loads the lock users that can be selected for a purpose and opens the page that continues with
 * the selected one. For themes and voice messages the users come from the cloud. For phone numbers
 * they come from the route params, reduced by the pending changes that the cloud reports.
 * `LiveLockData` runs the loading, which starts when the page mounts. The purpose in the params
 * also decides what the footer button does.
 */
import type { PendingUserChange } from '@orsel/cloud/api/responses/generalLock';
import { locks } from '@orsel/foundation/constants/locks';
import { remoteOperations } from '@orsel/foundation/constants/remoteOperations';
import { webPages } from '@orsel/foundation/constants/webPages';
import { mapOutcome } from '@orsel/foundation/results/mapOutcome';
import type { Operation } from '@orsel/foundation/results/Outcome';
import { BasePageStore } from '@orsel/framework/BasePageStore';
import { LiveLockData } from '@orsel/framework/lock/LiveLockData';
import type { ParamsOf } from '@orsel/framework/routes';
import { generalLocks } from '@orsel/generallock/GeneralLocalManagerController';
import { strings } from '@orsel/i18n/strings';
import type { ListedUser } from '@orsel/lockfamilies/tolvin/users';
import { actionBound } from 'mobx';

const { AddPhoneNumberToOriginalUser } = remoteOperations.GENERAL_LOCK_USER_REMOTE_SETTING_TYPE;
const { USER_VOICE_MSG } = webPages.WEB_VIEW_TYPE;

/** The feature for which a lock user is selected. `PHONE` adds a phone number to the user. */
export const UserSelectionPurpose = { THEME: 0, VOICE_MESSAGE: 1, PHONE: 3 } as const;

export class SelectSetLockUserPageStore extends BasePageStore {
  readonly name = 'SelectSetLockUserPageStore';
  readonly users: LiveLockData<readonly ListedUser[]>;

  constructor(private readonly params: ParamsOf<'selectSetLockUserPage'>) {
    super();
    const { lockInfo: card } = params;
    this.users = new LiveLockData(this, {
      card,
      fetch: () => this.fetchUsers(),
      // The list doesn't show pending changes, so it doesn't poll for their result.
      isPending: () => false,
    });
  }

  override componentDidMount(): void {
    this.users.load();
  }

  get isForPhone(): boolean {
    return this.params.type === UserSelectionPurpose.PHONE;
  }

  private fetchUsers(): Operation<readonly ListedUser[]> {
    const { lockInfo, userList = [] } = this.params;
    // `userList` is ignored for themes and voice messages, even if the route params contain one.
    if (!this.isForPhone) {
      return generalLocks().getUserList(lockInfo, lockInfo.useKeyType);
    }
    const { deviceId } = lockInfo;
    const optType = AddPhoneNumberToOriginalUser;
    // Only the pending settings are fetched; the rows are those of the route params. For example,
    // if users 1, 2 and 3 are passed, user 2 has a phone number and a pending setting has the
    // `toLocalUid` 3, only user 1 is listed. Without a `userList`, the result is empty.
    return mapOutcome(
      generalLocks().getUserRemoteSettingState({ deviceId, optType }),
      (pendingSettings) =>
        userList
          .filter((row) => isLockUser(row))
          .filter((user) => canGetPhoneNumber(user, pendingSettings)),
    );
  }

  @actionBound choose(userInfo: ListedUser): void {
    // The params are read through `this.params` so that `params.type` can select the case. `PHONE`
    // has no case of its own and ends up in `default`.
    const { pageView, params } = this;
    const { lockInfo, userList } = params;
    switch (params.type) {
      case UserSelectionPurpose.THEME:
        pageView.replace('customThemeInfoPage', { lockInfo, userInfo });
        break;
      case UserSelectionPurpose.VOICE_MESSAGE:
        pageView.replace('generalWebviewPage', { lockInfo, userInfo, type: USER_VOICE_MSG });
        break;
      default: {
        // `enable: false` opens the form that adds a phone number.
        const routeParams = { enable: false, lockInfo, userInfo, userList };
        // Passes on the unfiltered `userList`, including the rows that this page doesn't show.
        pageView.replace('generalLockUserPhoneNumberPage', routeParams);
      }
    }
  }

  @actionBound handleFooterPress(): void {
    const { pageView, params } = this;
    const { lockInfo, userList = [] } = params;
    if (!this.isForPhone) {
      // For themes and voice messages the button only leaves the page, so the user limit doesn't
      // matter.
      pageView.goBack();
    } else if (userList.length >= locks.LOCK_MAX_USERS) {
      // The limit is compared with the whole `userList`, not with the rows shown. Users who
      // already have a phone number, and entries for pending changes, count too. A list of exactly
      // `LOCK_MAX_USERS` entries is already full.
      pageView.showWarnPopup({
        content: strings('lockUserListPage.userCountLimitTitle'),
        confirmBtnTxt: strings('common.confirmTxt'),
      });
    } else {
      pageView.replace('generalLockAddLockUserPage', { lockInfo, userList });
    }
  }
}

/**
 * The passed list mixes users and pending changes, told apart by whether the key `optType` exists,
 * whatever its value. This filter runs first, so that the next one gets only users.
 */
const isLockUser = (row: ListedUser | PendingUserChange): row is ListedUser => !('optType' in row);

/**
 * Both ids are converted to strings, so 3 and '3' are the same user. With a plain `===`, a
 * difference in type would leave a user in the list whose phone number is already being added.
 */
const canGetPhoneNumber = (
  { id, phoneNumber }: ListedUser,
  pendingSettings: readonly PendingUserChange[],
) => !phoneNumber && !pendingSettings.some(({ toLocalUid }) => String(toLocalUid) === String(id));
