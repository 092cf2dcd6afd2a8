import type { CardDeviceInfoModel } from '@orsel/devices/CardDeviceInfoModel';
import { webPages } from '@orsel/foundation/constants/webPages';
import { strings } from '@orsel/i18n/strings';
import type { BasePageStore } from '../../BasePageStore';
import { ADMINISTRATOR } from '../appUser';
import { loadAppUser } from './loadAppUser';

const { TEMP_PASSWORD, AI_BUTLER } = webPages.WEB_VIEW_TYPE;

/** Opens a web page about a lock. `type` is a `WEB_VIEW_TYPE`. */
export const openLockWebPage = (
  { pageView }: BasePageStore,
  lockInfo: CardDeviceInfoModel,
  type: number,
): void => pageView.navigate('generalWebviewPage', { lockInfo, type });

/**
 * Loads the role of the user first, because the page reads from the card whether the user is an
 * administrator.
 */
export async function openLockSettings(
  store: BasePageStore,
  lockInfo: CardDeviceInfoModel,
  type: number,
): Promise<void> {
  if (await loadAppUser(store, lockInfo)) {
    openLockWebPage(store, lockInfo, type);
  }
}

export async function openTempPasswords(
  store: BasePageStore,
  lockInfo: CardDeviceInfoModel,
): Promise<void> {
  if (!lockInfo.supportH5TempPwd) {
    store.pageView.navigate('createTempPwdGuide', { lockInfo });
  } else if (await loadAppUser(store, lockInfo)) {
    openLockWebPage(store, lockInfo, TEMP_PASSWORD);
  }
}

export async function openButler(
  store: BasePageStore,
  lockInfo: CardDeviceInfoModel,
): Promise<void> {
  if (!(await loadAppUser(store, lockInfo))) {
    return;
  }
  if (lockInfo.appUserRole === ADMINISTRATOR) {
    openLockWebPage(store, lockInfo, AI_BUTLER);
  } else {
    store.pageView.showTip(strings('lockDetailPage.aiButlerNotAdminTip'));
  }
}

export async function openThemes(
  store: BasePageStore,
  lockInfo: CardDeviceInfoModel,
): Promise<void> {
  if (!(await loadAppUser(store, lockInfo))) {
    return;
  }
  const { pageView } = store;
  const { lockUserInfo: userInfo } = lockInfo;
  if (!userInfo) {
    pageView.showTip(strings('common.getDataFailPopContent'));
  } else if (userInfo.id !== 0) {
    // Only the lock's default user, with the ID 0, can't have a theme.
    pageView.navigate('customThemeInfoPage', { lockInfo, userInfo });
  } else if (lockInfo.supportAdminSetTheme) {
    // Type 0: to choose a theme for the selected user.
    pageView.navigate('selectSetLockUserPage', { lockInfo, type: 0 });
  } else {
    pageView.showHUDMessage(strings('lockUserDetailPage.defaultUserTitle'));
  }
}
