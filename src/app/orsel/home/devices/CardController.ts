import { checkValue } from '@orsel/cloud/account/checkValue';
import { getKeyIdByConnectType } from '@orsel/cloud/account/phoneKeyIds';
import { D1_API } from '@orsel/cloud/api/D1_API';
import { OrselAPI } from '@orsel/cloud/api/OrselAPI';
import { DomainType } from '@orsel/foundation/constants/DomainType';
import { locks } from '@orsel/foundation/constants/locks';
import { notifications } from '@orsel/foundation/constants/notifications';
import { Log_W } from '@orsel/foundation/log/Log';
import { BaseController } from '@orsel/foundation/results/BaseController';
import type { Receiver } from '@orsel/foundation/results/Receiver';
import { endWithAccount } from '@orsel/foundation/session/accountServices';
import { Config } from '@orsel/foundation/session/Config';
import { CommonUtils } from '@orsel/foundation/utils/CommonUtils';
import { PeripheralBleService } from '@orsel/lockchannel/PeripheralBleService';
import { JPushMessageModule } from '@platform/native/JPushMessageModule';
import { SystemModule } from '@platform/native/SystemModule';
import { dueAnnouncements } from './announcements';
import { appInfo } from './appInfo';
import type { CardDeviceInfoModel } from './CardDeviceInfoModel';
import type { DeviceRow } from './DeviceRow';
import { cloudDeviceList, type DeviceList, fetchDeviceRows, keptDeviceList } from './deviceList';
import { parseGeneralQRCode } from './generalQRCode';
import { checkAllowNotification } from './notificationPrompt';
import { loadCatalogue } from './profiles/catalogue';
import type { DeviceProfile } from './profiles/DeviceProfile';
import { loadModelProfiles, preloadModel } from './profiles/modelProfiles';
import { ProfileLoader, type ProfileOwner } from './profiles/ProfileLoader';

const { KEYSTORE } = locks.USE_LOCAL_KEY_TYPE;

const end = () => CardController.setInstanceNull();

/** The account's devices with their profiles, and what else the home screen asks for. */
export class CardController extends BaseController {
  private accountLeft = false;

  constructor() {
    super();
    endWithAccount(end);
  }

  protected override dropped() {
    this.accountLeft = true;
  }

  /** Gives a `DeviceList`. With `local` it first gives the one that the phone has kept. */
  async getHomeCardDeviceList(to: Receiver, local: boolean): Promise<void> {
    const type = DomainType.CARD_GET_HOME_DEVICE_LIST;
    if (local) {
      // Without it the cloud's list will do.
      await this.tell(type, to, () =>
        keptDeviceList().catch((failure) => Log_W('The kept device list is of no use', failure)),
      );
    }
    await this.tell(type, to, cloudDeviceList);
  }

  _getDeviceList(): Promise<DeviceList> {
    return cloudDeviceList();
  }

  /** The device's row in the cloud's list, or null. */
  async getDeviceInfoByDeviceId(deviceId: string): Promise<DeviceRow | null> {
    const rows = (await fetchDeviceRows()) ?? [];
    return rows.find((row) => CommonUtils.equals(row.deviceId, deviceId)) ?? null;
  }

  /** Gives a `LockHomeDetail`, if the cloud has one. */
  getCardLockDetail(to: Receiver, { devId, lockSn, deviceId, connectType }: CardDeviceInfoModel) {
    return this.report(DomainType.CARD_GET_LOCK_DETAIL, to, async () => {
      const keyId = await getKeyIdByConnectType(connectType);
      return (await OrselAPI.GET_LOCK_HOME_DETAIL({ devId, lockSn, deviceId, keyId })).data;
    });
  }

  parseGeneralQRCode(to: Receiver, text: string) {
    return this.report(DomainType.CARD_PARSE_GENERAL_QR_CODE, to, () => parseGeneralQRCode(text));
  }

  // Their profiles; null stands for one that can't be had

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

  /** Gives the catalogue. */
  getDevicesProfile(to: Receiver) {
    return this.report(DomainType.CARD_GET_DEVICES_PROFILE, to, loadCatalogue);
  }

  getDeviceProfileByDeviceInfo(to: Receiver, device: ProfileOwner) {
    return this.report(DomainType.CARD_GET_DEVICE_PROFILE_BY_DEVICE_INFO, to, () =>
      this.getDeviceProfileByDeviceInfoImpl(device),
    );
  }

  /** Gives both of a model in the catalogue: { featuresProfile, uiProfile }. */
  getFeaturesAndUIProfileByDeviceProfile(to: Receiver, model: DeviceProfile) {
    return this.report(DomainType.CARD_GET_DEVICE_UI_PROFILE_AND_FEATURES_PROFILE, to, () =>
      loadModelProfiles(model),
    );
  }

  /** Gives true, or nothing when only pictures are missing. */
  preLoadProfileAndImage(to: Receiver, model: DeviceProfile) {
    return this.tell(DomainType.LOCAL_MANAGER_PRE_LOAD_IMAGE, to, () => preloadModel(model));
  }

  /** Gives the guides of the products, or nothing when there are none. */
  getProductsInfo(to: Receiver) {
    return this.tell(DomainType.CARD_GET_APP_PRODUCTS_INFO, to, async () => {
      const { data } = await D1_API.GET_APP_PRODUCTS_INFO();
      return data?.length ? data : undefined;
    });
  }

  // The app and its user

  getAppInfoInternal() {
    return appInfo();
  }

  getAppInfo(to: Receiver) {
    return this.report(DomainType.CARD_GET_APP_INFO, to, appInfo);
  }

  /** Gives 2 when the phone has a key in its own key store beside the user's key, else 1. */
  getKeyCount(to: Receiver) {
    return this.report(DomainType.CARD_GET_KEY_COUNT, to, async () =>
      (await PeripheralBleService.getInstance().getCertId(KEYSTORE, false)) ? 2 : 1,
    );
  }

  /** `type`: a `CARD_ANNOUNCEMENT_TYPE`. Who shows an announcement marks it as shown. */
  getAnnouncementList(to: Receiver, type: number = notifications.CARD_ANNOUNCEMENT_TYPE.GENERAL) {
    return this.report(DomainType.CARD_GET_ANNOUNCEMENT_LIST, to, () => dueAnnouncements(type));
  }

  /** The user gets a code by SMS, which they confirm with the next operation. */
  getDeviceKeyStrongAlertCode(to: Receiver) {
    return this.report(DomainType.CARD_GET_DEVICE_KEY_STRONG_ALERT_CODE, to, async () => {
      const chkval = await checkValue(Config.getInstance().getSessionId());
      return (await OrselAPI.GET_DEVICE_KEY_STRONG_ALERT_CODE({ chkval })).data;
    });
  }

  verifyDeviceKeyStrongAlertCode(to: Receiver, code: string) {
    return this.report(DomainType.CARD_VERIFY_DEVICE_KEY_STRONG_ALERT_CODE, to, async () => {
      const chkval = await checkValue(Config.getInstance().getSessionId(), code);
      return (await OrselAPI.VERIFY_DEVICE_KEY_STRONG_ALERT_CODE({ chkval })).data;
    });
  }

  /** Gives false when the user is to be asked for notifications, and nothing when not yet again. */
  checkAllowNotification(to: Receiver) {
    return this.tell(DomainType.CARD_GET_CHECK_ALLOW_NOTIFICATION, to, checkAllowNotification);
  }

  startNotificationSetting(to: Receiver) {
    return this.report(DomainType.CARD_OPEN_NOTIFICATION_SETTING_PAGE, to, () => {
      JPushMessageModule.startNotificationSetting();
      return 0;
    });
  }

  openBrowser(to: Receiver, address: string) {
    return this.report(DomainType.CARD_OPEN_BROWSER, to, () => {
      SystemModule.openBrowser(address);
      return true;
    });
  }

  /**
   * Like `report`, for work that may have nothing to tell (undefined). Nobody hears of the devices
   * of an account that has been left.
   */
  private async tell(type: number, to: Receiver, work: () => Promise<unknown>): Promise<void> {
    try {
      const data = await work();
      if (data !== undefined && !this.accountLeft) {
        this.finish(type, data, to);
      }
    } catch (failure) {
      if (!this.accountLeft) {
        this.fail(type, failure, to);
      }
    }
  }
}
