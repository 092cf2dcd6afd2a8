import type { CardDeviceInfoModel } from '@orsel/devices/CardDeviceInfoModel';
import { locks } from '@orsel/foundation/constants/locks';
import { webPages } from '@orsel/foundation/constants/webPages';
import { generalLocks } from '@orsel/generallock/GeneralLocalManagerController';
import type { ShareUsers } from '@orsel/generallock/lockUsers';
import { strings } from '@orsel/i18n/strings';
import type { BasePageStore } from '../../BasePageStore';
import { ADMINISTRATOR } from '../appUser';
import { loadAppUser } from './loadAppUser';
import { openLockWebPage } from './pages';

const { D1, Tolvin } = locks.LOCK_ARCHITECTURE_TYPE;
const { USER_LIST, ADD_USER, ADD_PHONE_TO_USER } = webPages.WEB_VIEW_TYPE;

export async function openUsers(
  store: BasePageStore,
  lockInfo: CardDeviceInfoModel,
): Promise<void> {
  // The next screen reads the role of the user from the card, except for D1 locks.
  const canOpenNow = lockInfo.D1Lock || lockInfo.appUserRole !== undefined;
  if (!canOpenNow && !(await loadAppUser(store, lockInfo, strings('common.dataErrorTitle')))) {
    return;
  }
  // The users of these locks are managed on web pages.
  if (lockInfo.isPRW7Solution) {
    openLockWebPage(store, lockInfo, USER_LIST);
  } else {
    store.pageView.navigate('userListPage', { lockInfo });
  }
}

export async function shareLock(store: BasePageStore, card: CardDeviceInfoModel): Promise<void> {
  const { pageView } = store;
  if (card.architectureType === D1 || card.architectureType === Tolvin) {
    pageView.showHUDMessage(strings('lockDetailPage.lockFeaturesNotSupportTitle'));
    return;
  }
  if (card.onlyAdminCanShareUser) {
    if (!(await loadAppUser(store, card))) {
      return;
    }
    if (card.appUserRole !== ADMINISTRATOR) {
      pageView.showHUDMessage(strings('cardHomePage.shareDeviceWarningTip'));
      return;
    }
  }
  const request = store.request(generalLocks().getShareUserList(card), {
    onSuccess: (users) => {
      if (!store.hasUserLeft) {
        openShareScreen(store, card, users);
      }
    },
  });
  await store.showLoadingWhile(request);
}

/**
 * Opens the screen to add a phone number to a lock user that has none. If all users have one, opens the
 * screen for adding a user.
 */
function openShareScreen(store: BasePageStore, lockInfo: CardDeviceInfoModel, users: ShareUsers) {
  const { notSettingPhoneUserList: withoutPhone, allUserList: userList } = users;
  const hasUserWithoutPhone = withoutPhone.length > 0;
  if (lockInfo.isPRW7Solution) {
    openLockWebPage(store, lockInfo, hasUserWithoutPhone ? ADD_PHONE_TO_USER : ADD_USER);
  } else if (hasUserWithoutPhone) {
    // Type 3: to add a phone number to the selected user.
    store.pageView.navigate('selectSetLockUserPage', { lockInfo, userList, type: 3 });
  } else {
    store.pageView.navigate('generalLockAddLockUserPage', { lockInfo, userList });
  }
}
