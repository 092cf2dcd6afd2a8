import { payment } from '@orsel/foundation/constants/payment';
import { webPages } from '@orsel/foundation/constants/webPages';
import { stringOrUndefined } from '@orsel/foundation/utils/parseJsonObject';
import { purchases } from '@orsel/purchase/logic/PayController';
import type { PageCommands } from './bridge/PageCommand';
import { WebPageStore } from './WebPageStore';

const { WEB_ALIPAY, WEB_WXPAY } = payment.LOCK_SERVICE_PAY_METHOD;

/** Store for the pages that sell the platform's services. */
export class PayPkgWebViewPageStore extends WebPageStore {
  protected override readonly pageCommands: PageCommands = {
    [webPages.H5_MESSAGE_CMD.H5_TO_APP_REQUEST_PAYMENT]: ({ data }) => this.pay(Object(data)),
  };

  private isPaying = false;

  override onAppStateChanged(): void {
    // The payment app doesn't always report a result, so the user can pay again as soon as they return.
    this.isPaying &&= !this.appStateActive;
  }

  private async payByAlipay(order: string) {
    if (!this.isPaying) {
      this.isPaying = true;
      await this.request(purchases().toNativePay(order));
      this.isPaying = false;
    }
  }

  private pay({ payMethod, orderString }: { payMethod?: unknown; orderString?: unknown }) {
    const order = stringOrUndefined(orderString) ?? '';
    if (payMethod === WEB_ALIPAY) {
      this.payByAlipay(order);
    } else if (payMethod === WEB_WXPAY) {
      // With this method, `orderString` is the URL of the payment.
      this.pageView.toWxPayWebViewPage(order);
    }
  }
}
