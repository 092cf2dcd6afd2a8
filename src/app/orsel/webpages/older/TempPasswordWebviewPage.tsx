/*
 * Shows the temporary password page on the shared web view screen and supplies just what differs:
 * the store, the loading color and the texts for a failed load. The lock travels from the route
 * parameters to the store, which builds the URL from it.
 */
import type { CardDeviceInfoModel } from '@orsel/devices/CardDeviceInfoModel';
import { setStatusBar } from '@orsel/framework/setStatusBar';
import { inChinese } from '@orsel/i18n/inChinese';
import { BaseWebViewPage } from '../BaseWebViewPage';
import type { WebPageParams } from '../WebPageParams';
import { TempPasswordWebviewPageStore } from './TempPasswordWebviewPageStore';

declare module '@orsel/framework/routes' {
  interface RouteParams {
    tempPasswordWebviewPage: { lockInfo: CardDeviceInfoModel };
  }
}

/** Older screen for the web page with a lock's temporary passwords. `GeneralWebViewPage` has replaced it. */
@setStatusBar({ translucent: true, backgroundColor: 'transparent' })
export class TempPasswordWebviewPage extends BaseWebViewPage {
  /**
   * `lockInfo` can be undefined here, although the route requires it; the store's constructor
   * accepts that.
   */
  protected static override createStore({ lockInfo }: Partial<WebPageParams>) {
    return new TempPasswordWebviewPageStore(lockInfo);
  }

  protected override readonly loadingColor = '#009b88';

  protected override get loadFailureTexts() {
    return { title: '提示', content: '页面加载失败，请稍后再试', button: inChinese.confirm };
  }
}
