import {
  foundKeyIds,
  getKeyIdByConnectType,
  getKeyIdMap,
  getKeyIds,
} from '@orsel/cloud/account/phoneKeyIds';
import { FileManager } from '@orsel/cloud/bridges/FileManager';
import { SystemManager } from '@orsel/cloud/bridges/SystemManager';
import { DomainType } from '@orsel/foundation/constants/DomainType';
import { locks } from '@orsel/foundation/constants/locks';
import { BaseController } from '@orsel/foundation/results/BaseController';
import type { Receiver } from '@orsel/foundation/results/Receiver';
import { photoLibrary } from '@platform/photoLibrary';
import { clearAppCache } from './appwide/appCache';
import { checkAPPUpgrade, checkAppHasNewVersion } from './appwide/appUpgrade';
import * as bluetooth from './appwide/bluetooth';
import { feedback, testAccountUploadErrorLog } from './appwide/feedback';
import { downloadedFile, recordVideoExist, snapshotOf } from './appwide/media';
import { getMyMessageList, setMyMessageRead } from './appwide/messages';
import * as phoneKeys from './appwide/phoneKeys';
import { loadSoundPlay, playSound, releaseSound } from './appwide/ringing';
import { submitCacheApiData } from './appwide/storedRequests';
import { setRemoteQuickUnLock, uploadAppLocalLanguage } from './appwide/userSettings';
import * as wifi from './appwide/wifi';

const { DEFAULT } = locks.USE_LOCAL_KEY_TYPE;

/** What the app does with the phone and for itself, whatever the user's devices are. */
export abstract class AppWideController extends BaseController {
  private readonly system = new SystemManager();

  // The phone's keys. Locks know them by certificate ids, the cloud by ids of its own.

  readonly getKeyIdMap = getKeyIdMap;
  readonly getKeyIdByConnectType = getKeyIdByConnectType;
  readonly getKeyIds = getKeyIds;

  /** What `getKeyIds` has found so far. */
  get keyIds(): string {
    return foundKeyIds();
  }

  getCerId(to: Receiver, keyType: number = DEFAULT) {
    return this.report(DomainType.USERS_GET_CERT_ID, to, () => phoneKeys.getCerId(keyType));
  }

  checkSecurityHardware(to: Receiver) {
    const type = DomainType.CHECK_PHONE_SUPPORT_SAFE_TRUST_ZONE_POPUPWINDOW;
    return this.report(type, to, phoneKeys.checkSecurityHardware);
  }

  /** 0 when nothing is lost. */
  checkDeviceKeyIsComplete(to: Receiver) {
    const type = DomainType.LOCAL_MANAGER_CHECK_KEY_STORE_IS_COMPLETE;
    return this.report(type, to, phoneKeys.checkDeviceKeyIsComplete);
  }

  lostKeyKnown(to: Receiver) {
    return this.report(DomainType.LOCAL_MANAGER_LOST_KEY_I_KNOWN, to, phoneKeys.lostKeyKnown);
  }

  reportAvailableKeyIds(to: Receiver) {
    const type = DomainType.LOCAL_MANAGER_REPORT_AVAILABLE_KEYIDS;
    return this.report(type, to, phoneKeys.reportAvailableKeyIds);
  }

  // Bluetooth and Wi-Fi

  /** `bondMode`: a BLE_ADVERTISING_BOND_MODE_…; `lockId`: empty for any lock. */
  startAdvertising(
    to: Receiver,
    bondMode: number,
    isShowAlert = true,
    lockId = '',
    keyType: number = DEFAULT,
  ) {
    return this.report(DomainType.LOCAL_MANAGER_START_ADVERTISING, to, () =>
      bluetooth.startAdvertising(bondMode, isShowAlert, lockId, keyType),
    );
  }

  startUnlockAdvertising(to: Receiver, useKeyType: number = DEFAULT) {
    return this.report(DomainType.LOCAL_MANAGER_START_BLEADVERTISING, to, () =>
      bluetooth.startUnlockAdvertising(useKeyType),
    );
  }

  stopAdvertising(to: Receiver) {
    return this.report(DomainType.LOCAL_MANAGER_STOP_ADVERTISING, to, bluetooth.stopAdvertising);
  }

  openAndroidBle(to: Receiver) {
    const type = DomainType.LOCAL_MANAGER_OPEN_ANDROID_NATIVE_BLE;
    return this.report(type, to, bluetooth.openAndroidBle);
  }

  checkLockConnected(to: Receiver) {
    const type = DomainType.LOCAL_MANAGER_CHECK_LOCK_CONNECTED;
    return this.report(type, to, bluetooth.checkLockConnected);
  }

  getWifiName(to: Receiver) {
    return this.report(DomainType.LOCAL_MANAGER_GET_CUR_WIFI_NAME, to, wifi.getWifiName);
  }

  scanAPDevices(to: Receiver, prefix: string) {
    return this.report(DomainType.LOCAL_MANAGER_SCAN_AP_DEVICES, to, () =>
      wifi.scanAPDevices(prefix),
    );
  }

  connectDeviceAP(to: Receiver, accessPoint: wifi.AccessPoint) {
    return this.report(DomainType.NET_CONFIG_CONNECT_AP, to, () =>
      wifi.connectDeviceAP(accessPoint),
    );
  }

  // The phone itself

  /** Reports the scanned text, empty when the user has left, under the next one's id. */
  startScanQrView(to: Receiver, tipText: string) {
    return this.report(
      DomainType.LOCAL_MANAGER_SET_KEEP_SCREEN_ON,
      to,
      async () => (await this.system.startScanQrView(tipText)) ?? '',
    );
  }

  setKeepScreenOn(to: Receiver, on: boolean) {
    return this.report(DomainType.LOCAL_MANAGER_SET_KEEP_SCREEN_ON, to, () =>
      this.system.setKeepScreenOn(on),
    );
  }

  openAppSettingView(to: Receiver) {
    return this.report(DomainType.LOCAL_MANAGER_OPEN_SMS, to, () =>
      this.system.openAppSettingView(),
    );
  }

  openSms(to: Receiver, text: string) {
    return this.report(DomainType.LOCAL_MANAGER_OPEN_SMS, to, () => this.system.openSms(text));
  }

  /** Forbids screenshots, until the next one allows them. */
  enableSecureFlag(): void {
    this.system.enableSecureFlag();
  }

  disableSecureFlag(): void {
    this.system.disableSecureFlag();
  }

  readonly loadSoundPlay = loadSoundPlay;
  readonly playSound = playSound;
  readonly releaseSound = releaseSound;

  getCurrentLocation() {
    return this.system.getCurrentLocation();
  }

  // Pictures and videos

  downloadFile(to: Receiver, address: string, folder: string, name: string, fileType = 0) {
    return this.report(DomainType.LOCAL_MANAGER_DOWNLOAD_FILE, to, async () => ({
      fileType,
      filepath: await downloadedFile(address, folder, name),
    }));
  }

  readonly recordVideoExist = recordVideoExist;

  loadSnapshotImage(to: Receiver, videoUrl: string, folder: string) {
    return this.report(DomainType.LOCAL_MANAGER_LOAD_SNAPSHOT_IMAGE, to, () =>
      snapshotOf(videoUrl, folder),
    );
  }

  convertFLVToMP4(to: Receiver, path: string) {
    return this.report(DomainType.LOCAL_MANAGER_CONVERT_FLV_TO_MP4, to, () =>
      new FileManager().convertFLVToMP4(path),
    );
  }

  saveToPhoto(to: Receiver, path: string, kind: 'video' | 'photo') {
    return this.report(DomainType.LOCAL_MANAGER_SAVE_TO_PHOTOS, to, async () => {
      await photoLibrary.save(path, kind);
      return true;
    });
  }

  shareFile(to: Receiver, path: string) {
    return this.report(DomainType.LOCAL_MANAGER_SHARE_FILE, to, () => {
      this.system.shareFile(path);
      return true;
    });
  }

  // The app

  /** `autoCheck`: nobody has asked. An optional version that was put off then comes back later. */
  checkAPPUpgrade(to: Receiver, autoCheck = false) {
    return this.report(DomainType.LOCAL_MANAGER_CHECK_APP_UPGRADE, to, () =>
      checkAPPUpgrade(autoCheck),
    );
  }

  /** The same for the main screen, as it opens. */
  checkAPPUpgradeV2(to: Receiver, autoCheck = false) {
    return this.report(DomainType.LOCAL_MANAGER_CHECK_APP_UPGRADE_V2, to, () =>
      checkAPPUpgrade(autoCheck),
    );
  }

  checkAppHasNewVersion(to: Receiver) {
    return this.report(DomainType.LOCAL_MANAGER_CHECK_APP_UPGRADE_POINT, to, checkAppHasNewVersion);
  }

  getMyMessageList(to: Receiver, page: number, pageSize: number) {
    return this.report(DomainType.GET_MY_MESSAGE_LIST, to, () => getMyMessageList(page, pageSize));
  }

  setMyMessageRead(to: Receiver, time: number) {
    return this.report(DomainType.SET_MY_MESSAGE_READ, to, () => setMyMessageRead(time));
  }

  /** The account already tells how to reach the user, so the contact stays here. */
  feedback(to: Receiver, _contact: string, content: string, withLog = true) {
    return this.report(DomainType.LOCAL_MANAGER_FEEDBACK, to, () => feedback(content, withLog));
  }

  readonly testAccountUploadErrorLog = testAccountUploadErrorLog;

  uploadAppLocalLanguage(to: Receiver) {
    const type = DomainType.LOCAL_MANAGER_UPDATE_APP_LOCAL_LANGUAGE;
    return this.report(type, to, uploadAppLocalLanguage);
  }

  setRemoteQuickUnLock(to: Receiver, on: boolean) {
    return this.report(DomainType.SET_REMOTE_QUICK_UNLOCK, to, () => setRemoteQuickUnLock(on));
  }

  clearAppCache(to: Receiver) {
    return this.report(DomainType.LOCAL_MANAGER_CLEAR_APP_CACHE, to, clearAppCache);
  }

  submitCacheApiData(to: Receiver) {
    return this.report(DomainType.LOCAL_MANAGER_SUBMIT_CACHE_API_REQ, to, submitCacheApiData);
  }
}
