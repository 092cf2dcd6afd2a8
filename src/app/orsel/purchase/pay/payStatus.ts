/*
 * Turns the numeric status of an order into the icon, colour and title that represent it, and
 * tells whether the order is unpaid or its payment failed. The looks sit in a table keyed by
 * status. A status without an entry gets the pending look, so a lookup gives a usable result even
 * for a number the table doesn't know.
 */
import type { IconName } from '@components/Icon';
import { COLOR } from '@orsel/foundation/constants/COLOR';
import { payment } from '@orsel/foundation/constants/payment';
import { isUnpaid } from '../logic/orders';

const { CLOSED, PAYMENT_SUCCESSFUL, PAYMENT_FAILED, COMPLETED } =
  payment.LOCK_SERVICE_ORDER_PAY_STATUS;

/** Also accepts a `LOCK_SERVICE_ORDER_STATUS`, which uses the same numbers. */
export const isUnpaidOrFailed = (status: number) => isUnpaid(status) || status === PAYMENT_FAILED;

interface PayStatusAppearance {
  readonly icon: IconName;
  readonly color: string;
  /** Shown if the cloud sends no description. */
  readonly title: string;
  readonly leaveButtonTitle?: string;
}

const pending: PayStatusAppearance = {
  icon: 'progressClock',
  color: COLOR.COLOR_2550F7,
  title: '待支付',
};

/**
 * `PAYMENT_SUCCESSFUL` keeps the pending icon and colour and has no `leaveButtonTitle`, because
 * the order is still being processed.
 */
const appearances: Readonly<Record<number, PayStatusAppearance | undefined>> = {
  [CLOSED]: {
    icon: 'clockAlertOutline',
    color: COLOR.COLOR_747474,
    title: '订单已关闭',
    leaveButtonTitle: '返回',
  },
  [PAYMENT_SUCCESSFUL]: { ...pending, title: '支付成功，处理中' },
  [PAYMENT_FAILED]: {
    icon: 'closeCircle',
    color: COLOR.COLOR_DA1111,
    title: '支付失败',
    leaveButtonTitle: '返回',
  },
  [COMPLETED]: {
    icon: 'checkCircle',
    color: COLOR.COLOR_38A64F,
    title: '支付成功',
    leaveButtonTitle: '完成',
  },
};

export const payStatusAppearance = (status: number): PayStatusAppearance =>
  appearances[status] ?? pending;
