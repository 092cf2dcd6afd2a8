import type { ServiceReminder } from '@orsel/cloud/api/responses/purchase';
import { inChinese } from '@orsel/i18n/inChinese';
import type { SoldFor } from '@orsel/purchase/logic/merchandise';
import { purchases } from '@orsel/purchase/logic/PayController';
import type { BasePageStore } from '../BasePageStore';
import { askWhether } from '../dialogs/confirm';

interface Roads {
  toRenewPage: () => void;
  /** To the other services of this kind. */
  toBuyPage: () => void;
}

const noLongerSold = {
  headerTitle: '提示',
  content: '该服务已经下架，不可续费，是否购买其他服务？',
  canBtnTxt: inChinese.cancel,
  confirmBtnTxt: '去看看',
};

/** Leads to renewing a service. One that isn't sold any more can only be followed by another. */
export async function renewService(
  store: BasePageStore,
  device: SoldFor,
  { type, specId }: Pick<ServiceReminder, 'type' | 'specId'>,
  { toRenewPage, toBuyPage }: Roads,
): Promise<void> {
  const offers = purchases().getRenewableMerchs(device, type, specId);
  const answered = store.request(offers, {
    take: async ({ length }) => {
      if (store.isLeft) {
        return;
      }
      if (length > 0) {
        toRenewPage();
      } else if (await askWhether(store.pageView, noLongerSold)) {
        toBuyPage();
      }
    },
  });
  await store.whileLoading(answered);
}
