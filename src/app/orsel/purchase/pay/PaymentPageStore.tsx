import type { Merch, OrderStatus, PreOrder } from '@orsel/cloud/api/responses/purchase';
import { COLOR } from '@orsel/foundation/constants/COLOR';
import { payment } from '@orsel/foundation/constants/payment';
import type { BaseException } from '@orsel/foundation/errors/BaseException';
import { presentAccount } from '@orsel/foundation/session/signOutCallbacks';
import { OverlaySlot } from '@orsel/framework/overlay/OverlaySlot';
import { Poll } from '@orsel/framework/Poll';
import { action, actionBound, observable, runInAction } from 'mobx';
import { isMoving, isUnpaid, type SoldTo } from '../logic/orders';
import { purchases } from '../logic/PayController';
import { PurchaseStore } from '../PurchaseStore';
import { PayStatusSheet } from './PayStatusSheet';
import { isPayable } from './payStatus';

export interface PaymentParams {
  deviceInfo: SoldTo;
  /** What is bought. */
  merch: Pick<Merch, 'name' | 'period'>;
  preOrder: PreOrder;
  isUpgrade?: boolean;
  /** The order is older, and its payment may have been begun before. */
  isContinuePay?: boolean;
}

const { NEW_CREATE, WAIT_PAYMENT, PAYMENT_FAILED } = payment.LOCK_SERVICE_ORDER_PAY_STATUS;
/** Milliseconds between an answer and the next question. */
const GAP = 2000;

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
  private isBack = false;
  private hasBeenAway = false;
  /** The cloud may have a payment of this order, whatever came of it. */
  private hasBegun: boolean;
  private readonly account = presentAccount();

  private readonly progress = new Poll<OrderStatus>(this, {
    ask: () => purchases().getOrderStatus(this.params.deviceInfo, this.params.preOrder),
    take: (answer) => this.take(answer),
    gap: GAP,
  });

  constructor(readonly params: PaymentParams) {
    super(params.merch, params.preOrder);
    this.hasBegun = params.isContinuePay ?? false;
  }

  override componentWillUnmount(): void {
    super.componentWillUnmount();
    const { payStatus, params } = this;
    const isSignedIn = presentAccount() === this.account;
    if (isSignedIn && payStatus !== NEW_CREATE && isMoving(payStatus)) {
      purchases().followOrder(params.deviceInfo, params.preOrder);
    }
  }

  get price() {
    return this.params.preOrder.price;
  }

  /** Why it has failed, or why nobody can tell how the payment stands now. */
  get reason() {
    return isMoving(this.payStatus) ? this.progress.reason : this.failure;
  }

  /** Whoever may have paid is asked about it first, unless nobody knows anything of the order. */
  get mayPay() {
    const { payStatus, isPerhapsPaid, reason } = this;
    return payStatus === PAYMENT_FAILED || (isUnpaid(payStatus) && (!isPerhapsPaid || !!reason));
  }

  /** The cloud may hear late of a payment. */
  private get isPerhapsPaid() {
    return this.isOpened && !!purchases().perhapsPaid.get(this.params.preOrder.orderId);
  }

  private set isPerhapsPaid(isSo: boolean) {
    const { deviceInfo, preOrder } = this.params;
    runInAction(() => purchases().perhapsPaid.set(preOrder.orderId, isSo && deviceInfo));
  }

  // Paying

  @actionBound pay() {
    return this.hasBegun ? this.payAgain() : this.whileLoading(this.startPayment(false));
  }

  /** Somebody may have paid the order in the meantime, or it may never have come to a payment. */
  @actionBound payAgain() {
    return this.whileLoading(this.lookAndPay());
  }

  private async lookAndPay() {
    const { deviceInfo, preOrder } = this.params;
    const answer = await this.request(purchases().getOrderStatusOnce(deviceInfo, preOrder));
    if (!answer || this.isLeft) {
      return;
    }
    if (answer.status === WAIT_PAYMENT && !purchases().perhapsPaid.has(preOrder.orderId)) {
      // The phone may have ended the app while the payment app lay over it.
      this.isPerhapsPaid = true;
    }
    if (!isPayable(answer.status)) {
      this.progress.start();
    } else if (isUnpaid(answer.status) && this.isPerhapsPaid) {
      this.show(answer.status, answer.description);
      this.askWhetherPaid(this.payAgain);
    } else {
      await this.startPayment(answer.status !== NEW_CREATE);
    }
  }

  private startPayment(again: boolean) {
    const { preOrder } = this.params;
    this.hasBegun = true;
    this.isPerhapsPaid = false;
    return this.request(
      again ? purchases().payOrderAgain(preOrder) : purchases().createOrder(preOrder),
      {
        take: (orderString) => this.openPaymentApp(orderString),
        onFailure: (failure) => {
          this.showFailed(failure);
          // It may be too late for this order.
          this.progress.start();
        },
        isShown: true,
      },
    );
  }

  private openPaymentApp(orderString: string) {
    // Over a visitor who rings it must not open; later the sheet leads there.
    this.isPerhapsPaid = !this.isLeft;
    this.hasBeenAway = false;
    this.show(WAIT_PAYMENT);
    if (!this.isPerhapsPaid) {
      return;
    }
    const follow = () => {
      // It may also have lain inside this app.
      this.isBack ||= !this.hasBeenAway;
      this.progress.start();
    };
    this.request(purchases().toNativePay(orderString), {
      take: follow,
      onFailure: (failure) => {
        this.isPerhapsPaid = false;
        this.showFailed(failure);
        follow();
      },
      isShown: true,
    });
  }

  // Following

  override onAppStateChanged(): void {
    this.progress.stop();
    if (this.appStateActive) {
      this.isBack = true;
      this.progress.start();
    } else {
      this.hasBeenAway = true;
    }
  }

  private take({ status, description }: OrderStatus) {
    const { isBack } = this;
    this.isBack = false;
    // To the cloud, an order whose payment has failed on this phone is merely unpaid.
    const hasFailedHere = isUnpaid(status) && this.payStatus === PAYMENT_FAILED;
    if (status !== this.payStatus && !hasFailedHere) {
      this.show(status, description);
    }
    if (!isUnpaid(status)) {
      this.isPerhapsPaid = false;
      // Whatever is asked by now is answered.
      this.pageView.hidenWarnPopup();
    } else if (isBack && !hasFailedHere) {
      this.askWhetherPaid();
    }
    // Who has not begun to pay is asked first whether there is anything to wait for.
    if (!isMoving(status) || (isBack && !this.sheet.isOpen)) {
      this.progress.stop();
    }
  }

  @action private show(status: number, description = '') {
    this.payStatus = status;
    this.description = description;
    this.failure = undefined;
    this.sheet.show(<PayStatusSheet payment={this} />);
  }

  /** The sheet would cover a toast. */
  @action private showFailed({ displayMessage }: BaseException) {
    this.show(PAYMENT_FAILED);
    this.failure = displayMessage;
  }

  /** `payNow`: they were about to pay. */
  private askWhetherPaid(payNow = () => {}) {
    this.pageView.showWarnPopup({
      headerTitle: '提示',
      content: '是否已经完成支付？',
      cancelable: false,
      canBtnTxt: '尚未完成',
      canBtnOnPress: () => {
        this.isPerhapsPaid = false;
        payNow();
      },
      confirmBtnTxt: '已完成',
      confirmBtnOnPress: () => {
        this.isPerhapsPaid = true;
        this.description = '支付结果确认中';
        this.progress.refresh();
      },
    });
  }

  // Leaving

  @actionBound close() {
    if (isUnpaid(this.payStatus) && !this.isPerhapsPaid) {
      this.askBeforeLeaving();
      return;
    }
    if (isUnpaid(this.payStatus)) {
      this.pageView.showHUDMessage('支付结果确认中，请稍后在购买记录中查看');
    }
    this.leave();
  }

  private askBeforeLeaving() {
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
