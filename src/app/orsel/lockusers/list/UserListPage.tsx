import { Button } from '@components/Button';
import { CardList } from '@components/CardList';
import { Icon } from '@components/Icon';
import { Page } from '@components/Page';
import { Touchable } from '@components/Touchable';
import type { CardDeviceInfoModel } from '@orsel/devices/CardDeviceInfoModel';
import { LockComponent } from '@orsel/framework/lock/LockComponent';
import type { ParamsOf, ScreenProps } from '@orsel/framework/routes';
import { LoadedView } from '@orsel/framework/widgets/LoadedView';
import { strings } from '@orsel/i18n/strings';
import type { StackNavigationOptions } from '@react-navigation/stack';
import { observer } from 'mobx-react';
import { tellWaiting } from '../tellWaiting';
import { isDeviceUser, isNewUser, keyOfRow, type UserListRow } from './rows';
import { UserListPageStore } from './UserListPageStore';
import { UserRow } from './UserRow';

declare module '@orsel/framework/routes' {
  interface RouteParams {
    userListPage: {
      lockInfo: CardDeviceInfoModel;
      /** Runs when the screen closes. */
      reloadData?: () => void;
      /** The screen's own, for its header; missing where nobody can be added. */
      addUser?: () => void;
    };
  }
}

/** Everybody who may open a lock, as its cloud knows them. */
@observer
export class UserListPage extends LockComponent<UserListPageStore, ScreenProps<'userListPage'>> {
  // A method: the compiler loses what a static field of a decorated class holds.
  static navigationOptions({ addUser }: ParamsOf<'userListPage'>): StackNavigationOptions {
    const button = () => (
      <Touchable
        label={strings('generalLockAddLockUserPage.headerTitle')}
        onPress={() => addUser?.()}
      >
        <Icon name="plus" />
      </Touchable>
    );
    return { headerRight: addUser && button };
  }

  constructor(props: ScreenProps<'userListPage'>) {
    super(props, new UserListPageStore(props.params.lockInfo));
    this.whenClosed(props.params.reloadData);
  }

  override componentDidMount(): void {
    super.componentDidMount();
    if (this.store.mayAddUser) {
      this.props.navigation.setParams({ addUser: this.store.addUser });
    }
  }

  private readonly openUser = (userInfo: UserListRow) => {
    const { card: lockInfo, users } = this.store;
    if (isNewUser(userInfo)) {
      tellWaiting(this, userInfo, 'lockUserListPage.modifyUserWaitingContent');
    } else if (isDeviceUser(userInfo)) {
      this.navigate('lockUserInfo', { lockInfo, userInfo });
    } else {
      this.navigate('userDetailPage', { lockInfo, userInfo, reloadData: users.renew });
    }
  };

  override render() {
    const { users, mayShare, shareLock } = this.store;
    return (
      <Page
        fill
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
              refresh={users.load}
            />
          )}
        </LoadedView>
      </Page>
    );
  }
}
