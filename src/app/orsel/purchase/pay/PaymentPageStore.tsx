import type { Merch, OrderStatus, PreOrder } from '@orsel/cloud/api/responses/purchase';
import { COLOR } from '@orsel/foundation/constants/COLOR';
import { payment } from '@orsel/foundation/constants/payment';
import type { BaseException } from '@orsel/foundation/errors/BaseException';
import { currentSignInId } from '@orsel/foundation/session/signOutCallbacks';
import { OverlaySlot } from '@orsel/framework/overlay/OverlaySlot';
import { Poll } from '@orsel/framework/Poll';
import { action, actionBound, observable, runInAction } from 'mobx';
import { isInProgress, isUnpaid, type OrderDevice } from '../logic/orders';
import { purchases } from '../logic/PayController';
import { StoreWithRequiredParams } from '../StoreWithRequiredParams';
import { PayStatusSheet } from './PayStatusSheet';
import { isUnpaidOrFailed } from './payStatus';

export interface PaymentParams {
  deviceInfo: OrderDevice;
  merch: Pick<Merch, 'name' | 'period'>;
  preOrder: PreOrder;
  isUpgrade?: boolean;
  /** True if the order is from the order history. Its payment may already have started. */
  isContinuePay?: boolean;
}

const { NEW_CREATE, WAIT_PAYMENT, PAYMENT_FAILED } = payment.LOCK_SERVICE_ORDER_PAY_STATUS;
const POLL_INTERVAL_MS = 2000;

/**
 * The payment of an order. The payment app carries it out, but only the cloud knows the result. So the screen
 * polls the cloud until the status is final.
 */
export class PaymentPageStore extends StoreWithRequiredParams {
  readonly name = 'PaymentPageStore';
  @observable accessor payStatus: number = NEW_CREATE;
  @observable accessor description = '';
  @observable private accessor paymentError: string | undefined;

  private readonly sheet = new OverlaySlot(this);
  /** True from the return to the app until the next status arrives. */
  private hasJustReturned = false;
  /** True if the app has been in the background since the payment app was opened. */
  private hasBeenAway = false;
  private isPaymentStarted: boolean;
  private readonly signInId = currentSignInId();

  private readonly statusPoll = new Poll<OrderStatus>(this, {
    fetch: () => purchases().getOrderStatus(this.params.deviceInfo, this.params.preOrder),
    onSuccess: (response) => this.handleStatus(response),
    intervalMs: POLL_INTERVAL_MS,
  });

  constructor(readonly params: PaymentParams) {
    super(params.merch, params.preOrder);
    this.isPaymentStarted = params.isContinuePay ?? false;
  }

  override componentWillUnmount(): void {
    super.componentWillUnmount();
    const { payStatus, params } = this;
    const isSignedIn = currentSignInId() === this.signInId;
    if (isSignedIn && payStatus !== NEW_CREATE && isInProgress(payStatus)) {
      // The user may have paid, and other screens need the result.
      purchases().pollOrderStatus(params.deviceInfo, params.preOrder);
    }
  }

  get price() {
    return this.params.preOrder.price;
  }

  get reason() {
    return isInProgress(this.payStatus) ? this.statusPoll.errorMessage : this.paymentError;
  }

  /**
   * False while the order may already be paid. If the status can't be loaded, the user can try anyway,
   * because `payAgain` checks the status first.
   */
  get canPay() {
    const { payStatus, isPaymentUnconfirmed, reason } = this;
    return (
      payStatus === PAYMENT_FAILED || (isUnpaid(payStatus) && (!isPaymentUnconfirmed || !!reason))
    );
  }

  /** True if the user may have paid, but the cloud hasn't confirmed the payment yet. */
  private get isPaymentUnconfirmed() {
    return (
      this.hasRequiredParams && !!purchases().startedPayments.get(this.params.preOrder.orderId)
    );
  }

  private set isPaymentUnconfirmed(isUnconfirmed: boolean) {
    const { deviceInfo, preOrder } = this.params;
    runInAction(() =>
      purchases().startedPayments.set(preOrder.orderId, isUnconfirmed && deviceInfo),
    );
  }

  // Paying

  @actionBound pay() {
    return this.isPaymentStarted
      ? this.payAgain()
      : this.showLoadingWhile(this.startPayment(false));
  }

  /** Checks the status first, because the order may already be paid. */
  @actionBound payAgain() {
    return this.showLoadingWhile(this.checkStatusAndPay());
  }

  private async checkStatusAndPay() {
    const { deviceInfo, preOrder } = this.params;
    const response = await this.request(purchases().getOrderStatusOnce(deviceInfo, preOrder));
    if (!response || this.hasUserLeft) {
      return;
    }
    if (response.status === WAIT_PAYMENT && !purchases().startedPayments.has(preOrder.orderId)) {
      // The payment was started before the app was last launched, so the user may have paid.
      this.isPaymentUnconfirmed = true;
    }
    if (!isUnpaidOrFailed(response.status)) {
      this.statusPoll.start();
    } else if (isUnpaid(response.status) && this.isPaymentUnconfirmed) {
      this.showStatus(response.status, response.description);
      this.promptForPaymentResult(this.payAgain);
    } else {
      await this.startPayment(response.status !== NEW_CREATE);
    }
  }

  /** `isRetry`: true if the cloud already has a payment for this order. */
  private startPayment(isRetry: boolean) {
    const { preOrder } = this.params;
    this.isPaymentStarted = true;
    this.isPaymentUnconfirmed = false;
    return this.request(
      isRetry ? purchases().payOrderAgain(preOrder) : purchases().createOrder(preOrder),
      {
        onSuccess: (orderString) => this.openPaymentApp(orderString),
        onFailure: (failure) => {
          this.showFailed(failure);
          // Loads the status, because the order may have expired.
          this.statusPoll.start();
        },
        shouldSkipToast: true,
      },
    );
  }

  private openPaymentApp(orderString: string) {
    // If the user has left this screen, e.g. for a visitor at the door, the payment app doesn't open. They
    // can pay later, from the sheet.
    const { hasUserLeft } = this;
    this.isPaymentUnconfirmed = !hasUserLeft;
    this.hasBeenAway = false;
    this.showStatus(WAIT_PAYMENT);
    if (hasUserLeft) {
      return;
    }
    const startPolling = () => {
      // If the payment opened in a web page inside this app, `onAppStateChanged` hasn't noticed the user's
      // return.
      this.hasJustReturned ||= !this.hasBeenAway;
      this.statusPoll.start();
    };
    this.request(purchases().toNativePay(orderString), {
      onSuccess: startPolling,
      onFailure: (failure) => {
        this.isPaymentUnconfirmed = false;
        this.showFailed(failure);
        startPolling();
      },
      shouldSkipToast: true,
    });
  }

  // Status

  override onAppStateChanged(): void {
    this.statusPoll.stop();
    if (this.appStateActive) {
      this.hasJustReturned = true;
      this.statusPoll.start();
    } else {
      this.hasBeenAway = true;
    }
  }

  private handleStatus({ status, description }: OrderStatus) {
    const { hasJustReturned } = this;
    this.hasJustReturned = false;
    // After a failed payment on this phone, the cloud still reports the order as unpaid.
    const hasFailedHere = isUnpaid(status) && this.payStatus === PAYMENT_FAILED;
    if (status !== this.payStatus && !hasFailedHere) {
      this.showStatus(status, description);
    }
    if (!isUnpaid(status)) {
      this.isPaymentUnconfirmed = false;
      // Closes the popup that asks whether the user has paid.
      this.pageView.hidenWarnPopup();
    } else if (hasJustReturned && !hasFailedHere) {
      this.promptForPaymentResult();
    }
    // One check after each return to the app is enough while the sheet is closed, because the user hasn't
    // tried to pay on this screen yet.
    if (!isInProgress(status) || (hasJustReturned && !this.sheet.isOpen)) {
      this.statusPoll.stop();
    }
  }

  @action private showStatus(status: number, description = '') {
    this.payStatus = status;
    this.description = description;
    this.paymentError = undefined;
    this.sheet.show(<PayStatusSheet payment={this} />);
  }

  /** Shows the error in the sheet, which would cover a toast. */
  @action private showFailed({ displayMessage }: BaseException) {
    this.showStatus(PAYMENT_FAILED);
    this.paymentError = displayMessage;
  }

  private promptForPaymentResult(onNotPaid = () => {}) {
    this.pageView.showWarnPopup({
      headerTitle: '提示',
      content: '是否已经完成支付？',
      cancelable: false,
      canBtnTxt: '尚未完成',
      canBtnOnPress: () => {
        this.isPaymentUnconfirmed = false;
        onNotPaid();
      },
      confirmBtnTxt: '已完成',
      confirmBtnOnPress: () => {
        this.isPaymentUnconfirmed = true;
        this.description = '支付结果确认中';
        this.statusPoll.refresh();
      },
    });
  }

  // Leaving

  @actionBound requestClose() {
    if (isUnpaid(this.payStatus) && !this.isPaymentUnconfirmed) {
      this.confirmLeaving();
      return;
    }
    if (isUnpaid(this.payStatus)) {
      this.pageView.showHUDMessage('支付结果确认中，请稍后在购买记录中查看');
    }
    this.leave();
  }

  private confirmLeaving() {
    this.pageView.showWarnPopup({
      headerTitle: '确认要离开支付？',
      content: '您的订单还未支付，请尽快完成支付。',
      cancelable: false,
      canBtnTxt: '确认离开',
      canBtnColor: COLOR.COLOR_DA1111,
      canBtnOnPress: () => this.leave(),
      confirmBtnTxt: '继续支付',
    });
  }

  leave(): void {
    this.sheet.hide();
    this.pageView.goBack();
  }
}
