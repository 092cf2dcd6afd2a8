/*
 * Starts loading the manuals and the app info when the page is about to mount, each in its own
 * Loadable, so neither waits for the other.
 */
import { cards } from '@orsel/devices/CardController';
import { BasePageStore } from '@orsel/framework/BasePageStore';
import { Loadable } from '@orsel/framework/Loadable';

export class HelpCenterPageStore extends BasePageStore {
  readonly name = 'HelpCenterPageStore';
  readonly guides = new Loadable(this, () => cards().getProductsInfo());
  readonly appInfo = new Loadable(this, () => cards().getAppInfo());

  override componentWillMount() {
    super.componentWillMount();
    this.guides.load();
    this.appInfo.load();
  }
}
