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
import { PurchaseStore } from '../PurchaseStore';
import { PayStatusSheet } from './PayStatusSheet';
import { isPayable } from './payStatus';

export interface PaymentParams {
  deviceInfo: OrderDevice;
  /** What is bought. */
  merch: Pick<Merch, 'name' | 'period'>;
  preOrder: PreOrder;
  isUpgrade?: boolean;
  /** The order is older, and its payment may have been begun before. */
  isContinuePay?: boolean;
}

const { NEW_CREATE, WAIT_PAYMENT, PAYMENT_FAILED } = payment.LOCK_SERVICE_ORDER_PAY_STATUS;
/** Milliseconds between an answer and the next question. */
const POLL_INTERVAL_MS = 2000;

/**
 * The payment of one order. The payment app does it, but only the cloud knows how it went: the screen
 * says what the cloud says, and asks for as long as something is to come.
 */
export class PaymentPageStore extends PurchaseStore {
  readonly name = 'PaymentPageStore';
  @observable accessor payStatus: number = NEW_CREATE;
  @observable accessor description = '';
  /** Why the payment could not be begun. */
  @observable private accessor failure: string | undefined;

  private readonly sheet = new OverlaySlot(this);
  /** The user has just come back from paying, or from somewhere else. */
  private hasJustReturned = false;
  private hasBeenAway = false;
  /** The cloud may have a payment of this order, whatever came of it. */
  private hasStarted: boolean;
  private readonly account = currentSignInId();

  private readonly statusPoll = new Poll<OrderStatus>(this, {
    fetch: () => purchases().getOrderStatus(this.params.deviceInfo, this.params.preOrder),
    onSuccess: (answer) => this.handleStatus(answer),
    intervalMs: POLL_INTERVAL_MS,
  });

  constructor(readonly params: PaymentParams) {
    super(params.merch, params.preOrder);
    this.hasStarted = params.isContinuePay ?? false;
  }

  override componentWillUnmount(): void {
    super.componentWillUnmount();
    const { payStatus, params } = this;
    const isSignedIn = currentSignInId() === this.account;
    if (isSignedIn && payStatus !== NEW_CREATE && isInProgress(payStatus)) {
      purchases().pollOrderStatus(params.deviceInfo, params.preOrder);
    }
  }

  get price() {
    return this.params.preOrder.price;
  }

  /** Why it has failed, or why nobody can tell how the payment stands now. */
  get reason() {
    return isInProgress(this.payStatus) ? this.statusPoll.errorMessage : this.failure;
  }

  /** Whoever may have paid is asked about it first, unless nobody knows anything of the order. */
  get canPay() {
    const { payStatus, isPaymentUnconfirmed, reason } = this;
    return (
      payStatus === PAYMENT_FAILED || (isUnpaid(payStatus) && (!isPaymentUnconfirmed || !!reason))
    );
  }

  /** The cloud may hear late of a payment. */
  private get isPaymentUnconfirmed() {
    return this.hasParams && !!purchases().unconfirmedPayments.get(this.params.preOrder.orderId);
  }

  private set isPaymentUnconfirmed(isSo: boolean) {
    const { deviceInfo, preOrder } = this.params;
    runInAction(() => purchases().unconfirmedPayments.set(preOrder.orderId, isSo && deviceInfo));
  }

  // Paying

  @actionBound pay() {
    return this.hasStarted ? this.payAgain() : this.showLoadingWhile(this.startPayment(false));
  }

  /** Somebody may have paid the order in the meantime, or it may never have come to a payment. */
  @actionBound payAgain() {
    return this.showLoadingWhile(this.checkStatusAndPay());
  }

  private async checkStatusAndPay() {
    const { deviceInfo, preOrder } = this.params;
    const answer = await this.request(purchases().getOrderStatusOnce(deviceInfo, preOrder));
    if (!answer || this.hasUserLeft) {
      return;
    }
    if (answer.status === WAIT_PAYMENT && !purchases().unconfirmedPayments.has(preOrder.orderId)) {
      // The phone may have ended the app while the payment app lay over it.
      this.isPaymentUnconfirmed = true;
    }
    if (!isPayable(answer.status)) {
      this.statusPoll.start();
    } else if (isUnpaid(answer.status) && this.isPaymentUnconfirmed) {
      this.showStatus(answer.status, answer.description);
      this.promptForPaymentResult(this.payAgain);
    } else {
      await this.startPayment(answer.status !== NEW_CREATE);
    }
  }

  private startPayment(again: boolean) {
    const { preOrder } = this.params;
    this.hasStarted = true;
    this.isPaymentUnconfirmed = false;
    return this.request(
      again ? purchases().payOrderAgain(preOrder) : purchases().createOrder(preOrder),
      {
        onSuccess: (orderString) => this.openPaymentApp(orderString),
        onFailure: (failure) => {
          this.showFailed(failure);
          // It may be too late for this order.
          this.statusPoll.start();
        },
        shouldSkipToast: true,
      },
    );
  }

  private openPaymentApp(orderString: string) {
    // Over a visitor who rings it must not open; later the sheet leads there.
    this.isPaymentUnconfirmed = !this.hasUserLeft;
    this.hasBeenAway = false;
    this.showStatus(WAIT_PAYMENT);
    if (!this.isPaymentUnconfirmed) {
      return;
    }
    const startPolling = () => {
      // It may also have lain inside this app.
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

  // Following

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
    // To the cloud, an order whose payment has failed on this phone is merely unpaid.
    const hasFailedHere = isUnpaid(status) && this.payStatus === PAYMENT_FAILED;
    if (status !== this.payStatus && !hasFailedHere) {
      this.showStatus(status, description);
    }
    if (!isUnpaid(status)) {
      this.isPaymentUnconfirmed = false;
      // Whatever is asked by now is answered.
      this.pageView.hidenWarnPopup();
    } else if (hasJustReturned && !hasFailedHere) {
      this.promptForPaymentResult();
    }
    // Who has not begun to pay is asked first whether there is anything to wait for.
    if (!isInProgress(status) || (hasJustReturned && !this.sheet.isOpen)) {
      this.statusPoll.stop();
    }
  }

  @action private showStatus(status: number, description = '') {
    this.payStatus = status;
    this.description = description;
    this.failure = undefined;
    this.sheet.show(<PayStatusSheet payment={this} />);
  }

  /** The sheet would cover a toast. */
  @action private showFailed({ displayMessage }: BaseException) {
    this.showStatus(PAYMENT_FAILED);
    this.failure = displayMessage;
  }

  /** `payNow`: they were about to pay. */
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
