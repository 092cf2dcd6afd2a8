import { BasePageStore } from '@orsel/framework/BasePageStore';
import type { CardDeviceInfoModel } from '@orsel/home/devices/CardDeviceInfoModel';
import { LocalManagerController } from '@orsel/lockfamilies/LocalManagerController';
import { pageAddress } from './pageAddress';
import type { ScreenWithPageRoads } from './ScreenWithPageRoads';
import type { WebPageParams } from './WebPageParams';

/** The store of a web page that asks no more of the app than any page may. */
export class WebPageStore extends BasePageStore<ScreenWithPageRoads> {
  /** Shared by all of them: what is reported under it reaches every open page. */
  readonly name = 'webViewPageStore';
  lockInfo: CardDeviceInfoModel | undefined;

  protected override get slot() {
    return undefined;
  }

  getUrl(page: WebPageParams): string {
    return pageAddress(page);
  }

  override componentWillUnmount(): void {
    super.componentWillUnmount();
    // The page may have forbidden screenshots; they would stay so in the whole app.
    LocalManagerController.getInstance().disableSecureFlag();
  }
}
