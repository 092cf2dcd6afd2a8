import type { CardDeviceInfoModel } from '@orsel/devices/CardDeviceInfoModel';
import { strings } from '@orsel/i18n/strings';
import type { BasePageStore } from '../../BasePageStore';
import { userOn } from '../appUser';

/**
 * For what depends on who the user is on a lock: by then the card says it. Gives false when that can't
 * be found out, which they are told, and when they have gone elsewhere.
 */
export async function findUser(
  store: BasePageStore,
  card: CardDeviceInfoModel,
  failed = strings('common.getDataFailPopContent'),
): Promise<boolean> {
  const finding = userOn(card);
  const tell = () => {
    if (!store.isLeft) {
      store.pageView.showTip(store.isNetwork ? failed : strings('errorMessage.networkError'));
    }
  };
  await store.whileLoading(store.request(finding, { onFailure: tell, isShown: true }));
  return !store.isLeft && (await finding).failure === undefined;
}
