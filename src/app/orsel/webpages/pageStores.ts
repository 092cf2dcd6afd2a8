import { webPages } from '@orsel/foundation/constants/webPages';
import { SafetyCenterWebViewPageStore } from './SafetyCenterWebViewPageStore';
import type { WebPageParams } from './WebPageParams';
import { WebPageStore } from './WebPageStore';

const { WEB_VIEW_TYPE: kind } = webPages;

/** The stores of pages that have commands of their own. */
const pageStores: Readonly<Partial<Record<number, new () => WebPageStore>>> = {
  [kind.SAFE_CENTER]: SafetyCenterWebViewPageStore,
  [kind.NOTI_SET]: SafetyCenterWebViewPageStore,
};

export function storeOfPage({ type, lockInfo }: WebPageParams): WebPageStore {
  const Store = pageStores[Number(type)] ?? WebPageStore;
  const store = new Store();
  store.lockInfo = lockInfo;
  return store;
}
