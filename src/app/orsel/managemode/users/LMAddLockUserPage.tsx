import { EventType } from '@orsel/foundation/constants/EventType';
import { AppEventBus } from '@orsel/foundation/events/AppEventBus';
import { BaseComponent } from '@orsel/framework/BaseComponent';
import { ManagedLockStore } from '@orsel/framework/manage/ManagedLockStore';
import type { ParamsOf, ScreenProps } from '@orsel/framework/routes';
import { PeripheralBleConstant as ble } from '@orsel/lockchannel/PeripheralBleConstant';
import type { LockUserRecord } from '@orsel/lockchannel/records/LockUserRecord';
import { openAddKeyPage } from '../openAddKeyPage';
import { NewUser } from './NewUser';
import { NewUserForm } from './NewUserForm';

class LMAddLockUserPageStore extends ManagedLockStore {
  readonly name = 'LMAddLockUserPageStore';
  readonly user = new NewUser(this, (lockUser) => this.openNextPage(lockUser));

  constructor(private readonly params: ParamsOf<'lockManageAddLockUser'>) {
    super();
  }

  private openNextPage(lockUser: LockUserRecord) {
    const { pageView } = this;
    const { nextAction, authType, ...keyParams } = this.params;
    if (nextAction === ble.ADD_LOCK_USER_NEXT_ACTION_AUTH_KEY && authType) {
      openAddKeyPage(pageView, { ...keyParams, lockUser, authType });
    } else if (nextAction === ble.ADD_LOCK_USER_NEXT_ACTION_AUTH_PHONE) {
      pageView.replace('authPhone', { lockUser });
    } else {
      if (nextAction === ble.ADD_LOCK_USER_NEXT_ACTION_SWITCH_USER) {
        // On this event, the previous screen transfers its key to the new user.
        AppEventBus.emit(EventType.EVENT_TYPE_ON_ADD_USER_SUCCESS, lockUser);
      }
      pageView.goBack();
    }
  }
}

/** Creates a lock user, then continues with their first key if one was chosen. */
export class LMAddLockUserPage extends BaseComponent<
  LMAddLockUserPageStore,
  ScreenProps<'lockManageAddLockUser'>
> {
  constructor(props: ScreenProps<'lockManageAddLockUser'>) {
    super(props, new LMAddLockUserPageStore(props.params));
  }

  override render() {
    return <NewUserForm user={this.store.user} />;
  }
}
