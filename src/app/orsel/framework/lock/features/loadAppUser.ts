import type { CardDeviceInfoModel } from '@orsel/devices/CardDeviceInfoModel';
import type { BaseException } from '@orsel/foundation/errors/BaseException';
import { given } from '@orsel/foundation/results/mapOutcome';
import { strings } from '@orsel/i18n/strings';
import type { BasePageStore } from '../../BasePageStore';
import { userOn } from '../appUser';
import { isLost, leaveLostLock } from '../lostAccess';

/**
 * For what depends on who the user is on a lock: by then the card says it. Gives false when that can't
 * be found out, which they are told, and when they have gone elsewhere.
 */
export async function findUser(
  store: BasePageStore,
  card: CardDeviceInfoModel,
  failed = strings('common.getDataFailPopContent'),
): Promise<boolean> {
  const tell = (failure: BaseException) => {
    if (store.isLeft) {
      return;
    }
    if (isLost(failure)) {
      leaveLostLock(store.pageView);
    } else if (store.isNetwork) {
      store.pageView.showTip(failed);
    } else {
      store.pageView.showHUDMessage(strings('errorMessage.networkError'));
    }
  };
  const finding = given(userOn(card), () => true);
  const isFound = store.request(finding, { onFailure: tell, isShown: true });
  return !!(await store.whileLoading(isFound)) && !store.isLeft;
}
