import { EventType } from '@orsel/foundation/constants/EventType';
import { Config } from '@orsel/foundation/session/Config';
import { observableRef } from 'mobx';
import { BasePageStore } from './BasePageStore';

/** For screens that show the signed-in user: they follow every change of the profile. */
export abstract class UserPageStore extends BasePageStore {
  @observableRef accessor userInfo = Config.getInstance().getUserInfo();

  override componentWillMount() {
    super.componentWillMount();
    this.addListener(EventType.EVENT_TYPE_ON_UPDATE_ACCOUNT_INFO, () => {
      this.userInfo = Config.getInstance().getUserInfo();
    });
  }
}
