/*
 * Turns the numeric codes of services, orders and payment methods into Chinese display text. The
 * tables are keyed by constants from `payment`, and the exported functions choose a fallback for
 * codes that a table lacks.
 */
import { payment } from '@orsel/foundation/constants/payment';
import { timestampToDate4 } from '@orsel/foundation/utils/DateTimeUtils';
import type { Service } from './logic/services';

const {
  LOCK_SERVICE_ORDER_STATUS: order,
  LOCK_SERVICE_PAY_METHOD: method,
  LOCK_SERVICE_STATUS: state,
} = payment;

type Labels = Readonly<Record<number, string | undefined>>;

const serviceStates: Labels = {
  [state.IN_EFFECT]: '使用中',
  [state.PENDING_EFFECT]: '待生效',
  [state.WAITING_FOR_ACTIVATION]: '待激活',
  [state.PAUSED]: '暂停',
  [state.HAS_EXPIRED]: '已过期',
  [state.HAD_UPGRADE]: '已升级',
};

const orderStates: Labels = {
  [order.NEW_CREATE]: '新创建',
  [order.WAITING_PAY]: '待支付',
  [order.CLOSED]: '已关闭',
  [order.HAVE_PAID]: '已支付',
  [order.PAY_FAILED]: '支付失败',
  [order.COMPLETED]: '已完成',
  [order.PROCESSING]: '处理中',
  [order.PROCESS_FAILED]: '处理失败',
  [order.REFUNDING]: '退款中',
  [order.HAD_REFUND]: '已退款',
};

const payMethods: Labels = { [method.WEB_ALIPAY]: '支付宝', [method.WEB_WXPAY]: '微信' };

/**
 * An unknown status reads the same as a pending one.
 */
export const serviceStateLabel = (status: number) => serviceStates[status] ?? '待生效';
/**
 * Unknown codes give an empty string instead of undefined.
 */
export const orderStateLabel = (status: number) => orderStates[status] ?? '';
export const payMethodLabel = (payMethod: number) => payMethods[payMethod] ?? '';

/** For the banner above the offers, which only distinguishes active and pending services. */
export const bannerStateLabel = ({ status }: Service) =>
  status === state.IN_EFFECT ? '使用中' : '待生效';

/**
 * `end` must already be the last second of the service, as in `Service`. The midnight after it
 * would show the next day.
 */
export const validityLabel = ({ lifeLong, end }: Service) =>
  lifeLong ? '长期有效' : `有效期：${timestampToDate4(end)}`;
