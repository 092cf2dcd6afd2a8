/*
 * Chooses the store class for a web page by its numeric type and creates the store. Related page
 * types share a class, and with it their commands, while a type without an entry in the table gets
 * the plain `WebPageStore`. The route parameters are passed on to the store, which always receives
 * a `type`, if only the default 0.
 */
import { webPages } from '@orsel/foundation/constants/webPages';
import { AddDeviceWebViewPageStore } from './adddevice/AddDeviceWebViewPageStore';
import { AIButlerWebViewPageStore } from './butler/AIButlerWebViewPageStore';
import { SettingWebViewPageStore } from './locksettings/SettingWebViewPageStore';
import { PayPkgWebViewPageStore } from './PayPkgWebViewPageStore';
import { SafetyCenterWebViewPageStore } from './SafetyCenterWebViewPageStore';
import { UsersWebViewPageStore } from './users/UsersWebViewPageStore';
import { ThemeWebViewPageStore } from './video/ThemeWebViewPageStore';
import { VideoWebViewPageStore } from './video/VideoWebViewPageStore';
import { VoiceMsgWebViewPageStore } from './voice/VoiceMsgWebViewPageStore';
import type { WebPageParams } from './WebPageParams';
import { WebPageStore } from './WebPageStore';

const { WEB_VIEW_TYPE: pageType } = webPages;

/** Stores of the pages that have their own commands. */
const pageStores: Readonly<Partial<Record<number, typeof WebPageStore>>> = {
  [pageType.VIDEO_TALK_PROMPT]: VideoWebViewPageStore,
  [pageType.VIDEO_MONITOR]: VideoWebViewPageStore,
  [pageType.VIDEO_TALK_CHECK]: VideoWebViewPageStore,
  [pageType.THEME_CROP]: ThemeWebViewPageStore,
  [pageType.LOCK_SETTING]: SettingWebViewPageStore,
  [pageType.LOCK_VOLUME_SETTING]: SettingWebViewPageStore,
  [pageType.OPEN_KEEP_ALIVE]: SettingWebViewPageStore,
  [pageType.TEMP_PASSWORD]: SettingWebViewPageStore,
  [pageType.USER_LIST]: UsersWebViewPageStore,
  [pageType.ADD_USER]: UsersWebViewPageStore,
  [pageType.ADD_PHONE_TO_USER]: UsersWebViewPageStore,
  [pageType.ADD_PASSWORD_TO_USER]: UsersWebViewPageStore,
  [pageType.BJ6_AUTH_BIND_TO_USER]: UsersWebViewPageStore,
  [pageType.SELECT_ADD_DEVICE]: AddDeviceWebViewPageStore,
  [pageType.ADD_DEVICE_RESULT]: AddDeviceWebViewPageStore,
  [pageType.BLE_PAIRING]: AddDeviceWebViewPageStore,
  [pageType.USER_VOICE_MSG]: VoiceMsgWebViewPageStore,
  [pageType.USER_VOICE_MSG_Trial]: VoiceMsgWebViewPageStore,
  [pageType.AI_BUTLER]: AIButlerWebViewPageStore,
  [pageType.SAFE_CENTER]: SafetyCenterWebViewPageStore,
  [pageType.NOTI_SET]: SafetyCenterWebViewPageStore,
  [pageType.PAY_PKG_AVAILABLE_SERVICE]: PayPkgWebViewPageStore,
  [pageType.PAY_PKG_MY_BY_ORDERS]: PayPkgWebViewPageStore,
  [pageType.PAY_PKG_SELECT_BUY_SKU]: PayPkgWebViewPageStore,
  [pageType.PAY_PKG_BUY]: PayPkgWebViewPageStore,
};

/** Without a `type`, the URL is empty and the screen shows an error. */
export function createPageStore({ type = 0, ...page }: Partial<WebPageParams>): WebPageStore {
  // `type` may be text, so it is converted before the lookup: "5" finds the entry for 5. Text that
  // isn't a number becomes `NaN`, which has no entry, and falls back to `WebPageStore`. A new page
  // type needs an entry in this table only for commands of its own, but `createPageUrl` returns an
  // empty string until `pageUrl.ts` lists it too.
  const Store = pageStores[Number(type)] ?? WebPageStore;
  // Destructuring took `type` out of `page`, so it has to be put back. It is passed on
  // unconverted, which is why `createPageUrl` calls `Number` again.
  return new Store({ ...page, type });
}
