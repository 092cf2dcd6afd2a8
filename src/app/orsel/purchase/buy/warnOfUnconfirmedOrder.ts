import { isUnanswered } from '@orsel/cloud/rest/unanswered';
import type { CardDeviceInfoModel } from '@orsel/devices/CardDeviceInfoModel';
import type { BaseException } from '@orsel/foundation/errors/BaseException';
import type { BasePageStore } from '@orsel/framework/BasePageStore';
import { confirm } from '@orsel/framework/dialogs/confirm';
import { inChinese } from '@orsel/i18n/inChinese';

/**
 * The cloud may have made an order though the app has not heard of it. A second one would have to be
 * paid too, so the user looks for the first.
 */
export async function warnOfUnconfirmedOrder(
  { isNetwork, pageView }: BasePageStore,
  failure: BaseException,
  deviceInfo: CardDeviceInfoModel,
): Promise<void> {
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
