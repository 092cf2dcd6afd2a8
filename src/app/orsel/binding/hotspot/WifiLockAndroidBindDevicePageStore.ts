import { AppWideController } from '@orsel/appwide/AppWideController';
import type { AccessPoint } from '@orsel/appwide/wifi';
import { requestLocationPermissionByCallback } from '@orsel/cloud/permissions/PermissionUtils';
import { BasePageStore } from '@orsel/framework/BasePageStore';
import { strings } from '@orsel/i18n/strings';
import { NetConfigController } from '@orsel/lockchannel/NetConfigController';
import { observable, observableRef } from 'mobx';
import type { LockAtDoor } from '../keyboard/LockAtDoor';

const SCAN_GAP = 10_000;
const SCANS = 6;

const phone = () => AppWideController.getInstance();
const wifi = () => NetConfigController.getInstance();

/** Looks for the networks that locks of the chosen model open, or for that of the chosen lock. */
export class WifiLockAndroidBindDevicePageStore extends BasePageStore {
  readonly name = 'WifiLockAndroidBindDevicePageStore';
  @observable accessor state: 'waiting' | 'scanning' | 'stopped' = 'waiting';
  /** As the last scan has found them. */
  @observableRef accessor scanDevices: readonly AccessPoint[] = [];

  constructor(private readonly wanted: LockAtDoor) {
    super();
  }

  /** What the names of the model's networks begin with; the end of the lock's serial follows. */
  get softApWifiName(): string {
    return this.wanted.deviceProfile?.SoftApWifiName ?? '';
  }

  private get scanSSID(): string {
    const { lockSn = '' } = this.wanted;
    return lockSn.length > 4 ? `${this.softApWifiName}${lockSn.slice(-4)}_` : this.softApWifiName;
  }

  override async componentDidMount(): Promise<void> {
    const callShowAuthPopup = () =>
      this.pageView.showReqAuthPopup({
        title: '位置权限使用说明：',
        content: '用于扫描附近智能设备，添加智能设备功能。',
      });
    const isAllowed = await requestLocationPermissionByCallback({ callShowAuthPopup });
    if (this.hasEnded) {
      return;
    }
    if (!isAllowed) {
      this.offerSettings();
      return;
    }
    const take = (isOn: boolean) => (isOn ? this.scan() : this.offerWifi());
    // Where the phone can't tell, the search will.
    this.request(wifi().wifiIsAvailable(), take, () => this.scan());
  }

  private scan() {
    if (!this.softApWifiName) {
      this.pageView.showHUDMessage(strings('wifiLockAndroidBindDevice.resourceFileError'));
      this.pageView.goBack();
      return;
    }
    this.state = 'scanning';
    let scans = 0;
    const look = () => {
      scans += 1;
      this.request(phone().scanAPDevices(this.scanSSID), (found) => {
        this.scanDevices = found;
      });
    };
    look();
    const stop = this.every(SCAN_GAP, () => {
      if (scans < SCANS) {
        look();
        return;
      }
      stop();
      this.state = 'stopped';
      if (this.scanDevices.length === 0) {
        this.offerRescan();
      }
    });
  }

  private offerRescan() {
    this.pageView.showWarnPopup({
      content: strings('wifiLockAndroidBindDevice.noLockFoundTitle'),
      cancelable: false,
      canBtnTxt: strings('wifiLockAndroidBindDevice.exitTip'),
      canBtnOnPress: this.leave,
      confirmBtnTxt: strings('wifiLockAndroidBindDevice.reScan'),
      confirmBtnOnPress: () => this.scan(),
    });
  }

  private offerSettings() {
    this.pageView.showWarnPopup({
      content: '您尚未开启位置权限，无法进行此操作 前往设置开启位置权限。',
      cancelable: false,
      canBtnTxt: '取消',
      canBtnOnPress: this.leave,
      confirmBtnTxt: '确定',
      confirmBtnOnPress: () => {
        this.leave();
        phone().openAppSettingView();
      },
    });
  }

  private offerWifi() {
    this.pageView.showWarnPopup({
      content: strings('wifiLockAndroidBindDevice.wifiNotOpenTip'),
      cancelable: false,
      canBtnTxt: strings('common.cancelTxt'),
      canBtnOnPress: this.leave,
      confirmBtnTxt: strings('wifiLockAndroidBindDevice.goToOpenWifi'),
      confirmBtnOnPress: () => {
        wifi().openSystemWifiView();
        this.leave();
      },
    });
  }

  private readonly leave = () => this.pageView.goBack();
}
