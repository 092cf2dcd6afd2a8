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

const { WEB_VIEW_TYPE: kind } = webPages;

/** The stores of pages that have commands of their own. */
const pageStores: Readonly<Partial<Record<number, typeof WebPageStore>>> = {
  [kind.VIDEO_TALK_PROMPT]: VideoWebViewPageStore,
  [kind.VIDEO_MONITOR]: VideoWebViewPageStore,
  [kind.VIDEO_TALK_CHECK]: VideoWebViewPageStore,
  [kind.THEME_CROP]: ThemeWebViewPageStore,
  [kind.LOCK_SETTING]: SettingWebViewPageStore,
  [kind.LOCK_VOLUME_SETTING]: SettingWebViewPageStore,
  [kind.OPEN_KEEP_ALIVE]: SettingWebViewPageStore,
  [kind.TEMP_PASSWORD]: SettingWebViewPageStore,
  [kind.USER_LIST]: UsersWebViewPageStore,
  [kind.ADD_USER]: UsersWebViewPageStore,
  [kind.ADD_PHONE_TO_USER]: UsersWebViewPageStore,
  [kind.ADD_PASSWORD_TO_USER]: UsersWebViewPageStore,
  [kind.BJ6_AUTH_BIND_TO_USER]: UsersWebViewPageStore,
  [kind.SELECT_ADD_DEVICE]: AddDeviceWebViewPageStore,
  [kind.ADD_DEVICE_RESULT]: AddDeviceWebViewPageStore,
  [kind.BLE_PAIRING]: AddDeviceWebViewPageStore,
  [kind.USER_VOICE_MSG]: VoiceMsgWebViewPageStore,
  [kind.USER_VOICE_MSG_Trial]: VoiceMsgWebViewPageStore,
  [kind.AI_BUTLER]: AIButlerWebViewPageStore,
  [kind.SAFE_CENTER]: SafetyCenterWebViewPageStore,
  [kind.NOTI_SET]: SafetyCenterWebViewPageStore,
  [kind.PAY_PKG_AVAILABLE_SERVICE]: PayPkgWebViewPageStore,
  [kind.PAY_PKG_MY_BY_ORDERS]: PayPkgWebViewPageStore,
  [kind.PAY_PKG_SELECT_BUY_SKU]: PayPkgWebViewPageStore,
  [kind.PAY_PKG_BUY]: PayPkgWebViewPageStore,
};

/** Without a `type` there is no page to show. */
export function createPageStore({ type = 0, ...page }: Partial<WebPageParams>): WebPageStore {
  const Store = pageStores[Number(type)] ?? WebPageStore;
  return new Store({ ...page, type });
}
