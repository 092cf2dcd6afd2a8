/*
 * Lets the user pick a lock user or add a new one, then continues according to the route
 * parameters. With `passbackUser`, the page returns the choice to the screen that opened it.
 * Otherwise the parameters describe a new key, and they travel on together with the chosen user.
 */
import { BaseComponent } from '@orsel/framework/BaseComponent';
import type { ScreenProps } from '@orsel/framework/routes';
import { PeripheralBleConstant as ble } from '@orsel/lockchannel/PeripheralBleConstant';
import type { LockUserRecord } from '@orsel/lockchannel/records/LockUserRecord';
import { checkUserLimit } from '../../checkUserLimit';
import { openAddKeyPage } from '../../openAddKeyPage';
import { LMSelectAddKeyUserPageStore } from './LMSelectAddKeyUserPageStore';
import { UserPicker } from './UserPicker';

/** Choice of the user for a new key, or of a new owner for an existing key. */
export class LMSelectAddKeyUserPage extends BaseComponent<
  LMSelectAddKeyUserPageStore,
  ScreenProps<'selectAddKeyUser'>
> {
  constructor(props: ScreenProps<'selectAddKeyUser'>) {
    super(props, new LMSelectAddKeyUserPageStore(props.params));
  }

  private readonly confirm = (lockUser: LockUserRecord) => {
    const { params } = this.props;
    if ('passbackUser' in params) {
      // The caller gets the user before this page closes.
      params.passbackUser(lockUser);
      this.goBack();
      return;
    }
    openAddKeyPage(this, { lockUser, ...params });
  };

  private readonly addUser = () => {
    // Checked before leaving, so that nobody fills in a new user that the lock has no room for.
    if (!checkUserLimit(this)) {
      return;
    }
    const { params } = this.props;
    if ('passbackUser' in params) {
      // The key's screen receives the new user with EVENT_TYPE_ON_ADD_USER_SUCCESS, not through
      // `passbackUser`.
      const nextAction = ble.ADD_LOCK_USER_NEXT_ACTION_SWITCH_USER;
      this.replace('lockManageAddLockUser', { nextAction });
    } else {
      const nextAction = ble.ADD_LOCK_USER_NEXT_ACTION_AUTH_KEY;
      // Passing on the key's parameters lets the key be added right after its user.
      this.replace('lockManageAddLockUser', { nextAction, ...params });
    }
  };

  override render() {
    return <UserPicker choice={this.store.choice} onAdd={this.addUser} onConfirm={this.confirm} />;
  }
}
