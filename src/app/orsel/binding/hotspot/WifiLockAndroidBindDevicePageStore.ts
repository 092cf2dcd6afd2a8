import { appWide } from '@orsel/appwide/AppWideController';
import type { AccessPoint } from '@orsel/appwide/wifi';
import { requestLocationPermissionByCallback } from '@orsel/cloud/permissions/PermissionUtils';
import { BasePageStore } from '@orsel/framework/BasePageStore';
import { confirm } from '@orsel/framework/dialogs/confirm';
import { promptToOpenSettings } from '@orsel/framework/dialogs/promptToOpenSettings';
import { inChinese } from '@orsel/i18n/inChinese';
import { strings } from '@orsel/i18n/strings';
import { lockSetup } from '@orsel/lockchannel/NetConfigController';
import { action, observable, observableRef } from 'mobx';
import type { NearbyLockParams } from '../keypad/NearbyLockParams';

const SCAN_INTERVAL_MS = 10_000;
const MAX_SCANS = 6;

/** Scans for the hotspots of all locks of the chosen model, or of one specific lock. */
export class WifiLockAndroidBindDevicePageStore extends BasePageStore {
  readonly name = 'WifiLockAndroidBindDevicePageStore';
  /** 'waiting' until the location permission and the Wi-Fi state are known. */
  @observable accessor state: 'waiting' | 'scanning' | 'stopped' = 'waiting';
  /** The hotspots that the last scan has found. */
  @observableRef accessor scanDevices: readonly AccessPoint[] = [];

  constructor(private readonly params: NearbyLockParams) {
    super();
  }

  /**
   * Prefix of this model's hotspot names, such as "TL_H6R_". The last digits of the serial number come next.
   */
  get softApWifiName(): string {
    return this.params.deviceProfile?.SoftApWifiName ?? '';
  }

  /** Prefix of the hotspot names to scan for. */
  private get scanSSID(): string {
    const { lockSn = '' } = this.params;
    return lockSn.length > 4 ? `${this.softApWifiName}${lockSn.slice(-4)}_` : this.softApWifiName;
  }

  override async componentDidMount(): Promise<void> {
    const callShowAuthPopup = () =>
      this.pageView.showReqAuthPopup({
        title: '位置权限使用说明：',
        content: '用于扫描附近智能设备，添加智能设备功能。',
      });
    const isAllowed = await requestLocationPermissionByCallback({ callShowAuthPopup });
    if (this.isUnmounted) {
      return;
    }
    if (!isAllowed) {
      const deniedText = '您尚未开启位置权限，无法进行此操作 前往设置开启位置权限。';
      const { cancel: canBtnTxt, confirm: confirmBtnTxt } = inChinese;
      promptToOpenSettings(this.pageView, deniedText, { canBtnTxt, confirmBtnTxt });
      return;
    }
    const onSuccess = (isOn: boolean) => (isOn ? this.scan() : this.promptToEnableWifi());
    this.request(lockSetup().wifiIsAvailable(), {
      onSuccess,
      onFailure: () => this.scan(),
      isBackground: true,
    });
  }

  @action private scan() {
    if (!this.softApWifiName) {
      this.pageView.showHUDMessage(strings('wifiLockAndroidBindDevice.resourceFileError'));
      this.pageView.goBack();
      return;
    }
    this.state = 'scanning';
    let scanCount = 0;
    const scanOnce = () => {
      scanCount += 1;
      const onSuccess = (found: readonly AccessPoint[]) => {
        this.scanDevices = found;
      };
      this.request(appWide().scanAPDevices(this.scanSSID), {
        onSuccess,
        isBackground: true,
      });
    };
    scanOnce();
    const stop = this.runEvery(SCAN_INTERVAL_MS, () => {
      if (scanCount < MAX_SCANS) {
        scanOnce();
        return;
      }
      stop();
      this.state = 'stopped';
      if (this.scanDevices.length === 0) {
        this.offerRescan();
      }
    });
  }

  private async offerRescan() {
    const isConfirmed = await confirm(this.pageView, {
      content: strings('wifiLockAndroidBindDevice.noLockFoundTitle'),
      canBtnTxt: strings('wifiLockAndroidBindDevice.exitTip'),
      confirmBtnTxt: strings('wifiLockAndroidBindDevice.reScan'),
    });
    if (isConfirmed) {
      this.scan();
    } else {
      this.pageView.goBack();
    }
  }

  /** Closes the screen in any case, because the screen checks the Wi-Fi state only when it opens. */
  private async promptToEnableWifi() {
    const isConfirmed = await confirm(this.pageView, {
      content: strings('wifiLockAndroidBindDevice.wifiNotOpenTip'),
      confirmBtnTxt: strings('wifiLockAndroidBindDevice.goToOpenWifi'),
    });
    if (isConfirmed) {
      lockSetup().openSystemWifiView();
    }
    this.pageView.goBack();
  }
}
