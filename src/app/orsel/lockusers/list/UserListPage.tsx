import { Button } from '@components/Button';
import { CellList } from '@components/CellList';
import { Icon } from '@components/Icon';
import { Page } from '@components/Page';
import { Touchable } from '@components/Touchable';
import type { CardDeviceInfoModel } from '@orsel/devices/CardDeviceInfoModel';
import { BaseComponent } from '@orsel/framework/BaseComponent';
import { StaleDataBanner } from '@orsel/framework/lock/StaleDataBanner';
import type { ScreenProps } from '@orsel/framework/routes';
import { LoadableView } from '@orsel/framework/widgets/LoadableView';
import { strings } from '@orsel/i18n/strings';
import type { StackNavigationOptions } from '@react-navigation/stack';
import { observer } from 'mobx-react';
import { showPendingChange } from '../showPendingChange';
import { isD1User, isInvitedUser, keyOfRow, type UserListRow } from './rows';
import { UserListPageStore } from './UserListPageStore';
import { UserRow } from './UserRow';

declare module '@orsel/framework/routes' {
  interface RouteParams {
    userListPage: { lockInfo: CardDeviceInfoModel };
  }
}

/** Users of a lock, including invited users that the lock hasn't added yet. */
@observer
export class UserListPage extends BaseComponent<UserListPageStore, ScreenProps<'userListPage'>> {
  constructor(props: ScreenProps<'userListPage'>) {
    super(props, new UserListPageStore(props.params.lockInfo));
  }

  protected override header(): StackNavigationOptions {
    const { canAddUser, addUser } = this.store;
    const label = strings('generalLockAddLockUserPage.headerTitle');
    const button = () => (
      <Touchable label={label} onPress={addUser}>
        <Icon name="plus" />
      </Touchable>
    );
    return { headerRight: canAddUser ? button : undefined };
  }

  private readonly openUser = (userInfo: UserListRow) => {
    const { card: lockInfo } = this.store;
    if (isInvitedUser(userInfo)) {
      showPendingChange(this, userInfo, 'lockUserListPage.modifyUserWaitingContent');
    } else if (isD1User(userInfo)) {
      this.navigate('lockUserInfo', { lockInfo, userInfo });
    } else {
      this.navigate('userDetailPage', { lockInfo, userInfo });
    }
  };

  override render() {
    const { users, canShare, shareLock } = this.store;
    return (
      <Page
        fill
        header={<StaleDataBanner data={users} />}
        footer={
          canShare && (
            <Button title={strings('lockUserListPage.shareUserTitle')} onPress={shareLock} />
          )
        }
      >
        <LoadableView data={users}>
          {(rows) => (
            <CellList
              rows={rows}
              keyOf={keyOfRow}
              renderRow={(user) => <UserRow user={user} onOpen={this.openUser} />}
              onRefresh={users.refresh}
            />
          )}
        </LoadableView>
      </Page>
    );
  }
}
