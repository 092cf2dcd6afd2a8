import type { Order } from '@orsel/cloud/api/responses/purchase';
import { SystemManager } from '@orsel/cloud/bridges/SystemManager';
import { timestampToDateYMDHMS } from '@orsel/foundation/utils/DateTimeUtils';
import { formatMoney } from '@orsel/foundation/utils/StringUtils';
import { actionBound } from 'mobx';
import { orderStateLabel, payMethodLabel } from '../labels';
import { isUnpaidOrFailed } from '../pay/payStatus';
import { StoreWithRequiredParams } from '../StoreWithRequiredParams';

export interface OrderParams {
  orderInfo: Order;
}

export interface OrderRow {
  readonly firstTitle: string;
  /** The value. */
  readonly secondTitle: string;
  /** Toast after the user has copied the value. Undefined if the row has no copy button. */
  readonly copiedMessage?: string;
}

export class ServiceOrderDetailPageStore extends StoreWithRequiredParams {
  readonly name = 'ServiceOrderDetailPageStore';

  constructor(readonly params: OrderParams) {
    super(params.orderInfo);
  }

  /** Details of the payment. */
  get serviceInfoArray1(): readonly OrderRow[] {
    const { originPrice, discount, deduct, payMethod, finishTime, status } = this.params.orderInfo;
    return [
      row('产品金额', `¥ ${formatMoney(originPrice)}`),
      row('优惠金额', `-¥ ${formatMoney(discount)}`),
      row('抵扣金额', `-¥ ${formatMoney(deduct)}`),
      ...(payMethod ? [row('支付方式', payMethodLabel(payMethod))] : []),
      ...(finishTime ? [row('支付时间', timestampToDateYMDHMS(finishTime))] : []),
      row('支付结果', orderStateLabel(status)),
    ];
  }

  /** Details of the order and the device. */
  get serviceInfoArray2(): readonly OrderRow[] {
    const { orderId, deviceModel, deviceId, createTime } = this.params.orderInfo;
    return [
      row('订单编号', orderId, '订单编号已复制'),
      row('设备型号', deviceModel),
      row('设备标识', deviceId, '设备标识已复制'),
      row('下单时间', timestampToDateYMDHMS(createTime)),
    ];
  }

  copy({ secondTitle, copiedMessage = '' }: OrderRow): void {
    new SystemManager().copyContent(secondTitle);
    this.pageView.showHUDMessage(copiedMessage);
  }

  get isPayable(): boolean {
    return isUnpaidOrFailed(this.params.orderInfo.status);
  }

  /** Replaces this screen, because its order is outdated after the payment. */
  @actionBound pay() {
    const { orderInfo } = this.params;
    const { specName: name, period, deviceId } = orderInfo;
    this.pageView.replace('paymentPage', {
      deviceInfo: { deviceId },
      merch: { name, period },
      preOrder: orderInfo,
      isContinuePay: true,
    });
  }
}

const row = (firstTitle: string, secondTitle: string, copiedMessage?: string): OrderRow => ({
  firstTitle,
  secondTitle,
  copiedMessage,
});
