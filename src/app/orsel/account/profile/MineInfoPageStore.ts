/*
 * Adds one action to what UserPageStore provides: it starts the notification setting through the
 * card controller, as a request of this screen.
 */
import { cards } from '@orsel/devices/CardController';
import { UserPageStore } from '@orsel/framework/UserPageStore';
import { actionBound } from 'mobx';

export class MineInfoPageStore extends UserPageStore {
  readonly name = 'MineInfoPageStore';

  /** Lets the user allow notifications. */
  @actionBound openNotifyView() {
    this.request(cards().startNotificationSetting());
  }
}
