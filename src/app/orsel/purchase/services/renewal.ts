import type { ServiceReminder } from '@orsel/cloud/api/answers/purchase';
import type { BasePageStore } from '@orsel/framework/BasePageStore';
import type { SoldFor } from '../logic/merchandise';
import { PayController } from '../logic/PayController';

interface Roads {
  toRenewPage: () => void;
  /** To the other services of this kind. */
  toBuyPage: () => void;
}

/** Leads to renewing a service. One that isn't sold any more can only be followed by another. */
export function renewService(
  store: BasePageStore,
  device: SoldFor,
  { type, specId }: Pick<ServiceReminder, 'type' | 'specId'>,
  { toRenewPage, toBuyPage }: Roads,
): Promise<void> {
  const offers = PayController.getInstance().getRenewableMerchs(device, type, specId);
  const answered = store.request(offers, ({ length }) => {
    if (length > 0) {
      toRenewPage();
    } else {
      store.pageView.showWarnPopup({
        headerTitle: '提示',
        content: '该服务已经下架，不可续费，是否购买其他服务？',
        canBtnTxt: '取消',
        confirmBtnTxt: '去看看',
        confirmBtnOnPress: toBuyPage,
      });
    }
  });
  return store.whileLoading(answered);
}
