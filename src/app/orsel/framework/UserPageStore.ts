import { EventType } from '@orsel/foundation/constants/EventType';
import { Config } from '@orsel/foundation/session/Config';
import { observableRef } from 'mobx';
import { BasePageStore } from './BasePageStore';

/** Base class of stores that show the profile of the signed-in user. */
export abstract class UserPageStore extends BasePageStore {
  @observableRef accessor userInfo = Config.getInstance().getUserInfo();

  override componentWillMount() {
    super.componentWillMount();
    this.addListener(EventType.EVENT_TYPE_ON_UPDATE_ACCOUNT_INFO, () => {
      this.userInfo = Config.getInstance().getUserInfo();
    });
  }
}
