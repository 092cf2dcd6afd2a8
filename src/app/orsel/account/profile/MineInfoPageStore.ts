import { CardController } from '@orsel/home/devices/CardController';
import { UserPageStore } from './UserPageStore';

export class MineInfoPageStore extends UserPageStore {
  readonly name = 'MineInfoPageStore';

  readonly openNotifyView = () => {
    CardController.getInstance().startNotificationSetting(this);
  };
}
