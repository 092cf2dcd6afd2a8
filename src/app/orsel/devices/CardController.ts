import { TAP_GUARD_MS } from '@components/useCanTap';
import { D1_API } from '@orsel/cloud/api/D1_API';
import { OrselAPI } from '@orsel/cloud/api/OrselAPI';
import { computeCheckValue } from '@orsel/cloud/keys/checkValue';
import { getKeyIdByConnectType } from '@orsel/cloud/keys/phoneKeyIds';
import { DomainType } from '@orsel/foundation/constants/DomainType';
import { locks } from '@orsel/foundation/constants/locks';
import { notifications } from '@orsel/foundation/constants/notifications';
import { BaseController } from '@orsel/foundation/results/BaseController';
import { Config } from '@orsel/foundation/session/Config';
import { onNextSignOut } from '@orsel/foundation/session/signOutCallbacks';
import { CommonUtils } from '@orsel/foundation/utils/CommonUtils';
import { PeripheralBleService } from '@orsel/lockchannel/PeripheralBleService';
import { SystemModule } from '@platform/native/SystemModule';
import { fetchDueAnnouncements } from './announcements';
import type { CardDeviceInfoModel } from './CardDeviceInfoModel';
import type { DeviceRow } from './DeviceRow';
import {
  type DeviceList,
  type DevicesCallback,
  fetchDeviceList,
  fetchDeviceRows,
  loadCachedDeviceList,
  type StagedDeviceList,
} from './deviceList';
import { toDeviceState } from './deviceState';
import { parseGeneralQRCode } from './generalQRCode';
import { loadAppInfo } from './loadAppInfo';
import { checkAllowNotification, startNotificationSetting } from './notificationPrompt';
import { loadCatalogue } from './profiles/catalogue';
import type { DeviceProfile } from './profiles/DeviceProfile';
import { loadModelProfiles, preloadModel } from './profiles/modelProfiles';
import { ProfileLoader, type ProfileOwner } from './profiles/ProfileLoader';

const { KEYSTORE } = locks.USE_LOCAL_KEY_TYPE;

/** The account's devices, their profiles, and other data for the home screen. */
export class CardController extends BaseController {
  private lastOpened = { url: '', at: 0 };

  constructor() {
    super();
    onNextSignOut(() => CardController.setInstanceNull());
  }

  getCachedDeviceList() {
    return this.run(DomainType.CARD_GET_HOME_DEVICE_LIST, loadCachedDeviceList);
  }

  getHomeCardDeviceList() {
    return this.run(DomainType.CARD_GET_HOME_DEVICE_LIST, () => fetchDeviceList());
  }

  fetchDeviceListInStages(): StagedDeviceList {
    let resolveFirst: DevicesCallback = () => undefined;
    const firstCards = new Promise<readonly CardDeviceInfoModel[]>((resolve) => {
      resolveFirst = resolve;
    });
    const fullList = this.run(DomainType.CARD_GET_HOME_DEVICE_LIST, () =>
      fetchDeviceList(resolveFirst),
    );
    return { firstCards, fullList };
  }

  /** Like `getHomeCardDeviceList`, but returns a plain promise. Not private, despite its name. */
  _getDeviceList(): Promise<DeviceList> {
    return fetchDeviceList();
  }

  /** Fetches the device's row from the cloud. Null if the account doesn't have the device. */
  async getDeviceInfoByDeviceId(deviceId: string): Promise<DeviceRow | null> {
    const rows = (await fetchDeviceRows()) ?? [];
    return rows.find((row) => CommonUtils.equals(row.deviceId, deviceId)) ?? null;
  }

  /**
   * Fetches the device's state from the device list, without storing the list. Undefined if the account doesn't
   * have the device.
   */
  getDeviceState({ sn, featuresProfile }: CardDeviceInfoModel) {
    return this.run(DomainType.CARD_GET_HOME_DEVICE_LIST, async () => {
      const row = (await fetchDeviceRows())?.find((one) => one.sn === sn);
      return row && toDeviceState(row, featuresProfile);
    });
  }

  /** Fetches the lock's state and its last unlock. */
  getCardLockDetail({ devId, lockSn, deviceId, connectType }: CardDeviceInfoModel) {
    return this.run(DomainType.CARD_GET_LOCK_DETAIL, async () => {
      const keyId = await getKeyIdByConnectType(connectType);
      return (await OrselAPI.GET_LOCK_HOME_DETAIL({ devId, lockSn, deviceId, keyId })).data;
    });
  }

  parseGeneralQRCode(text: string) {
    return this.run(DomainType.CARD_PARSE_GENERAL_QR_CODE, () => parseGeneralQRCode(text));
  }

  // Methods that end in `Internal` or `Impl` return a plain promise instead of an `Operation`.

  getDevicesProfileInternal() {
    return loadCatalogue();
  }

  getFeaturesProfileInternal(device: ProfileOwner) {
    return new ProfileLoader().load('featuresProfile', device);
  }

  getUiProfileInternal(device: ProfileOwner) {
    return new ProfileLoader().load('uiProfile', device);
  }

  getDeviceProfileByDeviceInfoImpl(device: ProfileOwner) {
    return new ProfileLoader().load('deviceProfile', device);
  }

  getCachedDeviceProfile(device: ProfileOwner) {
    return new ProfileLoader().loadCached('deviceProfile', device);
  }

  /** Resolves to the catalogue, which describes all models that users can add. */
  getDevicesProfile() {
    return this.run(DomainType.CARD_GET_DEVICES_PROFILE, loadCatalogue);
  }

  /** Resolves to the device profile of this device's model. */
  getDeviceProfileByDeviceInfo(device: ProfileOwner) {
    return this.run(DomainType.CARD_GET_DEVICE_PROFILE_BY_DEVICE_INFO, () =>
      this.getDeviceProfileByDeviceInfoImpl(device),
    );
  }

  getFeaturesAndUIProfileByDeviceProfile(model: DeviceProfile, serial?: string) {
    return this.run(DomainType.CARD_GET_DEVICE_UI_PROFILE_AND_FEATURES_PROFILE, () =>
      loadModelProfiles(model, serial),
    );
  }

  preLoadProfileAndImage(model: DeviceProfile) {
    return this.run(DomainType.LOCAL_MANAGER_PRE_LOAD_IMAGE, () => preloadModel(model));
  }

  /** Resolves to the product guides, or to undefined if there are none. */
  getProductsInfo() {
    return this.run(DomainType.CARD_GET_APP_PRODUCTS_INFO, async () => {
      const { data } = await D1_API.GET_APP_PRODUCTS_INFO();
      return data?.length ? data : undefined;
    });
  }

  getAppInfoInternal() {
    return loadAppInfo();
  }

  /** Resolves to the cloud's information about the app, e.g. the catalogue's URL. */
  getAppInfo() {
    return this.run(DomainType.CARD_GET_APP_INFO, loadAppInfo);
  }

  /** Resolves to 2 if the phone's own key store has a key in addition to the user's key, otherwise 1. */
  getKeyCount() {
    return this.run(DomainType.CARD_GET_KEY_COUNT, async () =>
      // `false`: the ID is for the cloud, not for a lock.
      (await PeripheralBleService.getInstance().getCertId(KEYSTORE, false)) ? 2 : 1,
    );
  }

  /** Resolves to the announcements that the user hasn't seen yet. */
  getAnnouncementList(type: number = notifications.CARD_ANNOUNCEMENT_TYPE.GENERAL) {
    return this.run(DomainType.CARD_GET_ANNOUNCEMENT_LIST, () => fetchDueAnnouncements(type));
  }

  /** Requests an SMS code with which the user confirms a warning about the phone's key. */
  getDeviceKeyStrongAlertCode() {
    return this.run(DomainType.CARD_GET_DEVICE_KEY_STRONG_ALERT_CODE, async () => {
      const chkval = await computeCheckValue(Config.getInstance().getSessionId());
      return (await OrselAPI.GET_DEVICE_KEY_STRONG_ALERT_CODE({ chkval })).data;
    });
  }

  verifyDeviceKeyStrongAlertCode(code: string) {
    return this.run(DomainType.CARD_VERIFY_DEVICE_KEY_STRONG_ALERT_CODE, async () => {
      const chkval = await computeCheckValue(Config.getInstance().getSessionId(), code);
      return (await OrselAPI.VERIFY_DEVICE_KEY_STRONG_ALERT_CODE({ chkval })).data;
    });
  }

  /** Resolves to false if the app should prompt now, and to undefined if it has prompted recently. */
  checkAllowNotification() {
    return this.run(DomainType.CARD_GET_CHECK_ALLOW_NOTIFICATION, checkAllowNotification);
  }

  /** Prompts for the permission, or opens the notification settings if that isn't possible. */
  startNotificationSetting() {
    return this.run(DomainType.CARD_OPEN_NOTIFICATION_SETTING_PAGE, startNotificationSetting);
  }

  openBrowser(url: string) {
    return this.run(DomainType.CARD_OPEN_BROWSER, () => {
      const { lastOpened } = this;
      const now = performance.now();
      // Ignores a double tap, because the browser takes a moment to open.
      if (url !== lastOpened.url || now - lastOpened.at > TAP_GUARD_MS) {
        this.lastOpened = { url, at: now };
        SystemModule.openBrowser(url);
      }
      return true;
    });
  }
}

export const cards = () => CardController.getInstance();
