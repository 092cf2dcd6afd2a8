import { CellList } from '@components/CellList';
import { Page } from '@components/Page';
import { BaseComponent } from '@orsel/framework/BaseComponent';
import type { ScreenProps } from '@orsel/framework/routes';
import { StateView } from '@orsel/framework/widgets/StateView';
import { UserListCell } from '@orsel/framework/widgets/UserListCell';
import { PeripheralBleConstant as ble } from '@orsel/lockchannel/PeripheralBleConstant';
import type { LockUserRecord } from '@orsel/lockchannel/records/LockUserRecord';
import { observer } from 'mobx-react';
import { checkUserLimit } from '../checkUserLimit';
import { AddButton } from './AddButton';
import { F8LockUserListPageStore } from './F8LockUserListPageStore';

@observer
export class F8LockUserListPage extends BaseComponent<
  F8LockUserListPageStore,
  ScreenProps<'f8LockUserList'>
> {
  constructor(props: ScreenProps<'f8LockUserList'>) {
    super(props, new F8LockUserListPageStore());
  }

  protected override header() {
    return { headerRight: () => <AddButton label="新增用户" onPress={this.addUser} /> };
  }

  private readonly addUser = () => {
    if (checkUserLimit(this)) {
      const nextAction = ble.ADD_LOCK_USER_NEXT_ACTION_USER_LIST;
      this.navigate('lockManageAddLockUser', { nextAction });
    }
  };

  private readonly renderUser = (user: LockUserRecord) => (
    <UserRow
      user={user}
      onClick={() => this.navigate('lockManageLockUserDetail', { userInfo: user })}
    />
  );

  override render() {
    const { users, loadableUsers } = this.store;
    const { state, load, refresh } = loadableUsers;
    if (!users?.length) {
      // An empty list is a failure, because every lock has a default user.
      return (
        <Page fill>
          <StateView state={state === 'ready' ? 'failed' : state} onRetry={load} />
        </Page>
      );
    }
    return (
      <Page fill>
        <CellList
          rows={users}
          keyOf={({ id }) => String(id)}
          renderRow={this.renderUser}
          onRefresh={refresh}
        />
      </Page>
    );
  }
}

const UserRow = observer(function UserRow(props: { user: LockUserRecord; onClick: () => void }) {
  const { user, onClick } = props;
  return (
    <UserListCell
      title={user.userName}
      subTitle={user.forbidden ? '(暂停使用)' : undefined}
      showEntryIcon
      onClick={onClick}
    />
  );
});
