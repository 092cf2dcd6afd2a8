import type { CardDeviceInfoModel } from '@orsel/devices/CardDeviceInfoModel';
import type { BaseException } from '@orsel/foundation/errors/BaseException';
import { mapOutcome } from '@orsel/foundation/results/mapOutcome';
import { strings } from '@orsel/i18n/strings';
import type { BasePageStore } from '../../BasePageStore';
import { fetchAppUser } from '../appUser';
import { goHomeAfterAccessLost, hasLostAccess } from '../lostAccess';

/**
 * Loads the user's role on a lock into the card, and shows an error if that fails. Resolves to false after an
 * error, or if the user has left the screen.
 */
export async function loadAppUser(
  store: BasePageStore,
  card: CardDeviceInfoModel,
  errorText = strings('common.getDataFailPopContent'),
): Promise<boolean> {
  const showError = (failure: BaseException) => {
    if (store.hasUserLeft) {
      return;
    }
    if (hasLostAccess(failure)) {
      goHomeAfterAccessLost(store.pageView);
    } else if (store.isNetwork) {
      store.pageView.showTip(errorText);
    } else {
      store.pageView.showHUDMessage(strings('errorMessage.networkError'));
    }
  };
  // A successful response doesn't always contain the user. `true` tells it apart from a failure.
  const operation = mapOutcome(fetchAppUser(card), () => true);
  const request = store.request(operation, { onFailure: showError, shouldSkipToast: true });
  return !!(await store.showLoadingWhile(request)) && !store.hasUserLeft;
}
