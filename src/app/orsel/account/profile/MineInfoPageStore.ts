import { CardController } from '@orsel/devices/CardController';
import { UserPageStore } from './UserPageStore';

export class MineInfoPageStore extends UserPageStore {
  readonly name = 'MineInfoPageStore';

  readonly openNotifyView = () => {
    this.request(CardController.getInstance().startNotificationSetting());
  };
}
