import { cards } from '@orsel/devices/CardController';
import { BasePageStore } from '@orsel/framework/BasePageStore';
import { Loaded } from '@orsel/framework/Loadable';

export class HelpCenterPageStore extends BasePageStore {
  readonly name = 'HelpCenterPageStore';
  readonly guides = new Loaded(this, () => cards().getProductsInfo());
  readonly appInfo = new Loaded(this, () => cards().getAppInfo());

  override componentWillMount() {
    super.componentWillMount();
    this.guides.load();
    this.appInfo.load();
  }
}
