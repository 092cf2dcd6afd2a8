import type { ServiceReminder } from '@orsel/cloud/api/responses/purchase';
import { inChinese } from '@orsel/i18n/inChinese';
import type { MerchDevice } from '@orsel/purchase/logic/merchandise';
import { purchases } from '@orsel/purchase/logic/PayController';
import type { BasePageStore } from '../BasePageStore';
import { confirm } from '../dialogs/confirm';

interface RenewalRoutes {
  toRenewPage: () => void;
  toBuyPage: () => void;
}

const noLongerSold = {
  headerTitle: '提示',
  content: '该服务已经下架，不可续费，是否购买其他服务？',
  canBtnTxt: inChinese.cancel,
  confirmBtnTxt: '去看看',
};

/** Opens the page to renew a service. If the service is no longer sold, offers to buy another one. */
export async function renewService(
  store: BasePageStore,
  device: MerchDevice,
  { type, specId }: Pick<ServiceReminder, 'type' | 'specId'>,
  { toRenewPage, toBuyPage }: RenewalRoutes,
): Promise<void> {
  const offers = purchases().getRenewableMerchs(device, type, specId);
  const request = store.request(offers, {
    onSuccess: async ({ length }) => {
      if (store.hasUserLeft) {
        return;
      }
      if (length > 0) {
        toRenewPage();
      } else if (await confirm(store.pageView, noLongerSold)) {
        toBuyPage();
      }
    },
  });
  await store.showLoadingWhile(request);
}
