import { Button } from '@components/Button';
import { CardList } from '@components/CardList';
import { Icon } from '@components/Icon';
import { Page } from '@components/Page';
import { Touchable } from '@components/Touchable';
import type { CardDeviceInfoModel } from '@orsel/devices/CardDeviceInfoModel';
import { BaseComponent } from '@orsel/framework/BaseComponent';
import { OldNews } from '@orsel/framework/lock/StaleDataBanner';
import type { ScreenProps } from '@orsel/framework/routes';
import { LoadedView } from '@orsel/framework/widgets/LoadableView';
import { strings } from '@orsel/i18n/strings';
import type { StackNavigationOptions } from '@react-navigation/stack';
import { observer } from 'mobx-react';
import { tellWaiting } from '../showPendingChange';
import { isDeviceUser, isNewUser, keyOfRow, type UserListRow } from './rows';
import { UserListPageStore } from './UserListPageStore';
import { UserRow } from './UserRow';

declare module '@orsel/framework/routes' {
  interface RouteParams {
    userListPage: { lockInfo: CardDeviceInfoModel };
  }
}

/** Everybody who may open a lock, as its cloud knows them. */
@observer
export class UserListPage extends BaseComponent<UserListPageStore, ScreenProps<'userListPage'>> {
  constructor(props: ScreenProps<'userListPage'>) {
    super(props, new UserListPageStore(props.params.lockInfo));
  }

  protected override header(): StackNavigationOptions {
    const { mayAddUser, addUser } = this.store;
    const label = strings('generalLockAddLockUserPage.headerTitle');
    const button = () => (
      <Touchable label={label} onPress={addUser}>
        <Icon name="plus" />
      </Touchable>
    );
    return { headerRight: mayAddUser ? button : undefined };
  }

  private readonly openUser = (userInfo: UserListRow) => {
    const { card: lockInfo } = this.store;
    if (isNewUser(userInfo)) {
      tellWaiting(this, userInfo, 'lockUserListPage.modifyUserWaitingContent');
    } else if (isDeviceUser(userInfo)) {
      this.navigate('lockUserInfo', { lockInfo, userInfo });
    } else {
      this.navigate('userDetailPage', { lockInfo, userInfo });
    }
  };

  override render() {
    const { users, mayShare, shareLock } = this.store;
    return (
      <Page
        fill
        head={<OldNews of={users} />}
        foot={
          mayShare && (
            <Button title={strings('lockUserListPage.shareUserTitle')} onPress={shareLock} />
          )
        }
      >
        <LoadedView of={users}>
          {(rows) => (
            <CardList
              rows={rows}
              keyOf={keyOfRow}
              renderRow={(user) => <UserRow user={user} onOpen={this.openUser} />}
              refresh={users.refresh}
            />
          )}
        </LoadedView>
      </Page>
    );
  }
}
