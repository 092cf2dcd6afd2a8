import { CardController } from '@orsel/devices/CardController';
import { BasePageStore } from '@orsel/framework/BasePageStore';
import { Loaded } from '@orsel/framework/Loaded';

export class HelpCenterPageStore extends BasePageStore {
  readonly name = 'HelpCenterPageStore';
  readonly guides = new Loaded(this, () => CardController.getInstance().getProductsInfo());
  readonly appInfo = new Loaded(this, () => CardController.getInstance().getAppInfo());

  override componentWillMount() {
    super.componentWillMount();
    this.guides.load();
    this.appInfo.load();
  }
}
