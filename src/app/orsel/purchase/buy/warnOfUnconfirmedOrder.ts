import { isUnanswered } from '@orsel/cloud/rest/requestFailures';
import type { CardDeviceInfoModel } from '@orsel/devices/CardDeviceInfoModel';
import type { BaseException } from '@orsel/foundation/errors/BaseException';
import type { BasePageStore } from '@orsel/framework/BasePageStore';
import { confirm } from '@orsel/framework/dialogs/confirm';
import { inChinese } from '@orsel/i18n/inChinese';

/**
 * Suggests checking the order history if the response to an order was lost. The order may exist, and ordering
 * again would create a second one.
 */
export async function warnOfUnconfirmedOrder(
  { isNetwork, pageView }: BasePageStore,
  failure: BaseException,
  deviceInfo: CardDeviceInfoModel,
): Promise<void> {
  // Without a network, the order was most likely not sent.
  if (!isNetwork || !isUnanswered(failure)) {
    return;
  }
  const isConfirmed = await confirm(pageView, {
    headerTitle: '提示',
    content: '未收到服务器的答复，订单可能已经生成。请先查看购买记录，避免重复下单。',
    canBtnTxt: inChinese.cancel,
    confirmBtnTxt: '查看记录',
  });
  if (isConfirmed) {
    pageView.navigate('serviceOrderHistoryPage', { deviceInfo });
  }
}
