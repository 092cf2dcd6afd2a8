import { AppFilePaths } from '@orsel/cloud/bridges/AppFilePaths';
import { FileManager } from '@orsel/cloud/bridges/FileManager';
import { SystemManager } from '@orsel/cloud/bridges/SystemManager';
import {
  getKeyIdByConnectType,
  getKeyIdMap,
  getKeyIds,
  lastKeyIds,
} from '@orsel/cloud/keys/phoneKeyIds';
import { DomainType } from '@orsel/foundation/constants/DomainType';
import { EventType } from '@orsel/foundation/constants/EventType';
import { locks } from '@orsel/foundation/constants/locks';
import { BaseController } from '@orsel/foundation/results/BaseController';
import { queued } from '@orsel/foundation/results/queued';
import { photoLibrary } from '@platform/photoLibrary';
import { clearAppCache } from './appCache';
import { checkAPPUpgrade, checkAppHasNewVersion } from './appUpgrade';
import * as bluetooth from './bluetooth';
import { setRemoteQuickUnLock, uploadAppLocalLanguage } from './cloudSettings';
import { feedback, testAccountUploadErrorLog } from './feedback';
import { keepScreenOn } from './keepScreenOn';
import { downloadOnce } from './media';
import { getMyMessageList, setMyMessageRead } from './messages';
import * as phoneKeys from './phoneKeys';
import { loadSoundPlay, playSound, releaseSound } from './ringing';
import { forbidCapture } from './screenCapture';
import { submitCacheApiData } from './storedRequests';
import * as wifi from './wifi';

const { DEFAULT } = locks.USE_LOCAL_KEY_TYPE;

/** Operations of the phone and the app that don't belong to a single device. */
export class AppWideController extends BaseController {
  private readonly system = new SystemManager();

  // Keys of the phone. Locks identify them by certificate IDs, the cloud by its own key IDs. `keyType` is one
  // of `USE_LOCAL_KEY_TYPE`.

  readonly getKeyIdMap = getKeyIdMap;
  readonly getKeyIdByConnectType = getKeyIdByConnectType;
  readonly getKeyIds = getKeyIds;

  /** The last result of `getKeyIds`, or an empty string. */
  get keyIds(): string {
    return lastKeyIds();
  }

  /** Resolves with the ID of the phone's certificate. */
  getCerId(keyType: number = DEFAULT) {
    return this.run(DomainType.USERS_GET_CERT_ID, () => phoneKeys.getCerId(keyType));
  }

  /** Resolves with true if the phone's hardware can protect keys. */
  checkSecurityHardware() {
    const type = DomainType.CHECK_PHONE_SUPPORT_SAFE_TRUST_ZONE_POPUPWINDOW;
    return this.run(type, phoneKeys.checkSecurityHardware);
  }

  /** Resolves with 0 if no key is missing. */
  checkDeviceKeyIsComplete() {
    const type = DomainType.LOCAL_MANAGER_CHECK_KEY_STORE_IS_COMPLETE;
    return this.run(type, phoneKeys.checkDeviceKeyIsComplete);
  }

  /** Deletes the user's keys from this phone, after the user has confirmed that keys were lost. */
  lostKeyKnown() {
    return this.run(DomainType.LOCAL_MANAGER_LOST_KEY_I_KNOWN, phoneKeys.lostKeyKnown);
  }

  reportAvailableKeyIds() {
    const type = DomainType.LOCAL_MANAGER_REPORT_AVAILABLE_KEYIDS;
    return this.run(type, phoneKeys.reportAvailableKeyIds);
  }

  // Bluetooth and Wi-Fi

  /**
   * Makes the phone visible to locks, which then connect to it. `bondMode` is one of
   * `BLE_ADVERTISING_BOND_MODE_…`. An empty `lockId` means any lock.
   */
  startAdvertising(bondMode: number, lockId = '', keyType: number = DEFAULT) {
    return this.run(DomainType.LOCAL_MANAGER_START_ADVERTISING, () =>
      bluetooth.startAdvertising(bondMode, lockId, keyType),
    );
  }

  /** Until advertising stops, locks near the phone open when they are touched. */
  startUnlockAdvertising(keyType: number = DEFAULT) {
    return this.run(DomainType.LOCAL_MANAGER_START_BLEADVERTISING, () =>
      bluetooth.startUnlockAdvertising(keyType),
    );
  }

  stopAdvertising() {
    return this.run(DomainType.LOCAL_MANAGER_STOP_ADVERTISING, bluetooth.stopAdvertising);
  }

  /** Turns on Bluetooth. On iOS, opens the settings instead. */
  openAndroidBle() {
    const type = DomainType.LOCAL_MANAGER_OPEN_ANDROID_NATIVE_BLE;
    return this.run(type, bluetooth.openAndroidBle);
  }

  checkLockConnected() {
    const type = DomainType.LOCAL_MANAGER_CHECK_LOCK_CONNECTED;
    return this.run(type, bluetooth.checkLockConnected);
  }

  getWifiName() {
    return this.run(DomainType.LOCAL_MANAGER_GET_CUR_WIFI_NAME, wifi.getWifiName);
  }

  /** Finds the hotspots of locks by the beginning of their names. */
  scanAPDevices(prefix: string) {
    return this.run(DomainType.LOCAL_MANAGER_SCAN_AP_DEVICES, () => wifi.scanAPDevices(prefix));
  }

  connectDeviceAP(accessPoint: wifi.AccessPoint) {
    return this.run(DomainType.NET_CONFIG_CONNECT_AP, () => wifi.connectDeviceAP(accessPoint));
  }

  // Phone

  /**
   * Resolves with an empty string if the user closes the scanner. Uses the ID of another operation, because
   * `DomainType` has none for scanning.
   */
  startScanQrView(tipText: string) {
    return this.run(
      DomainType.LOCAL_MANAGER_SET_KEEP_SCREEN_ON,
      async () => (await this.system.startScanQrView(tipText)) ?? '',
    );
  }

  /** Uses the ID of another operation, because `DomainType` has none for the settings. */
  openAppSettingView() {
    return this.run(DomainType.LOCAL_MANAGER_OPEN_SMS, () => this.system.openAppSettingView());
  }

  openSms(text: string) {
    return this.run(DomainType.LOCAL_MANAGER_OPEN_SMS, () => this.system.openSms(text));
  }

  /** Screens should use `BasePageStore.preventScreenCapture`, which ends when the screen closes. */
  readonly forbidCapture = forbidCapture;
  readonly keepScreenOn = keepScreenOn;

  readonly loadSoundPlay = loadSoundPlay;
  /** Plays the ringtone for a visitor at the door. Android only. */
  readonly playSound = playSound;
  readonly releaseSound = releaseSound;

  getCurrentLocation() {
    return this.system.getCurrentLocation();
  }

  // Pictures and videos

  /**
   * Downloads a video and resolves with the path of a playable copy: phones can't play the FLV files of the
   * locks.
   */
  fetchVideo(url: string) {
    return this.run(DomainType.LOCAL_MANAGER_DOWNLOAD_FILE, async () => {
      const path = await downloadOnce(url, AppFilePaths.VIDEO_VIEWER_DOWNLOAD_PATH);
      return new FileManager().convertFLVToMP4(path);
    });
  }

  saveToPhoto(path: string, kind: 'video' | 'photo') {
    return this.run(DomainType.LOCAL_MANAGER_SAVE_TO_PHOTOS, () => photoLibrary.save(path, kind));
  }

  shareFile(path: string) {
    return this.run(DomainType.LOCAL_MANAGER_SHARE_FILE, () => this.system.shareFile(path));
  }

  // App

  /**
   * `autoCheck`: true if the user didn't ask for this check. Updates that the user has postponed are then
   * skipped for several checks.
   */
  checkAPPUpgrade(autoCheck = false) {
    return this.run(DomainType.LOCAL_MANAGER_CHECK_APP_UPGRADE, () => checkAPPUpgrade(autoCheck));
  }

  /** Like `checkAPPUpgrade`, but the user doesn't see errors. */
  checkAPPUpgradeV2(autoCheck = false) {
    return this.run(DomainType.LOCAL_MANAGER_CHECK_APP_UPGRADE_V2, () =>
      checkAPPUpgrade(autoCheck),
    );
  }

  checkAppHasNewVersion() {
    return this.run(DomainType.LOCAL_MANAGER_CHECK_APP_UPGRADE_POINT, checkAppHasNewVersion);
  }

  getMyMessageList(page: number, pageSize: number) {
    return this.run(DomainType.GET_MY_MESSAGE_LIST, () => getMyMessageList(page, pageSize));
  }

  /** Marks all messages up to this time as read. */
  setMyMessageRead(time: number) {
    return this.run(DomainType.SET_MY_MESSAGE_READ, () => setMyMessageRead(time));
  }

  /** Sends the account's phone number instead of `_contact`. */
  @queued()
  feedback(_contact: string, content: string, withLog = true) {
    return this.run(DomainType.LOCAL_MANAGER_FEEDBACK, () => feedback(content, withLog));
  }

  /** Uploads the log of an app store reviewer. */
  readonly testAccountUploadErrorLog = testAccountUploadErrorLog;

  uploadAppLocalLanguage() {
    const type = DomainType.LOCAL_MANAGER_UPDATE_APP_LOCAL_LANGUAGE;
    return this.run(type, uploadAppLocalLanguage);
  }

  /** Sets whether locks open automatically for a phone nearby. Unrelated to remote unlocking. */
  setRemoteQuickUnLock(on: boolean) {
    return this.run(DomainType.SET_REMOTE_QUICK_UNLOCK, () => setRemoteQuickUnLock(on));
  }

  /** Also reloads the device list, which is needed for unlocking without a network. */
  @queued()
  clearAppCache() {
    const { LOCAL_MANAGER_CLEAR_APP_CACHE: type } = DomainType;
    return this.runAndEmit(type, EventType.EVENT_TYPE_ON_REFRESH_HOME_PAGE, clearAppCache);
  }

  /** Sends the requests that were stored because the cloud couldn't be reached. */
  submitCacheApiData() {
    return this.run(DomainType.LOCAL_MANAGER_SUBMIT_CACHE_API_REQ, submitCacheApiData);
  }
}

export const appWide = () => AppWideController.getInstance();
