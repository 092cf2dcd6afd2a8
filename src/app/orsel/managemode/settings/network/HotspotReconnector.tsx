import { appWide } from '@orsel/appwide/AppWideController';
import { connections } from '@orsel/foundation/constants/connections';
import { EventType } from '@orsel/foundation/constants/EventType';
import { isAndroid } from '@orsel/foundation/screen/PlatformUtils';
import { CountdownPopup } from '@orsel/framework/manage/CountdownPopup';
import type { ManagedLockStore } from '@orsel/framework/manage/ManagedLockStore';
import { anyManagementScreen } from '@orsel/framework/manage/managementScreens';
import { PeripheralBleService } from '@orsel/lockchannel/PeripheralBleService';
import { device } from '@platform/device';
import { OPEN } from './isSecured';
import { JoinGuide } from './JoinGuide';
import { networkJoin } from './networkJoin';

const { CONNECT_SUCCESS, DISCONNECT } = connections.TCP_SOCKET_CONNECT_STATUS;
const lockConnection = () => PeripheralBleService.getInstance();

/** Since this version, Android asks the user before an app joins a network. */
const ANDROID_10_API_LEVEL = 29;
const POPUP_DURATION_S = 10;
const MAX_SCANS = 11;
const SCAN_INTERVAL_MS = 5000;
const MAX_CONNECT_ATTEMPTS = 5;
const RETRY_DELAY_MS = 1000;
/** Enough for a slow lock, whose hotspot takes up to 10 s to restart. Each attempt takes at least 1 s. */
const MAX_JOIN_ATTEMPTS = 20;
/** A failure after this time means that the user has refused. The system itself fails faster. */
const MIN_USER_RESPONSE_MS = 1000;

/**
 * Reconnects the phone to the lock's hotspot. The lock has one radio: when it joins a home network on another
 * channel, its hotspot restarts under a new name.
 */
export class HotspotReconnector {
  private readonly popup: CountdownPopup;
  /**
   * Hotspot name without the number at its end, which grows with each restart. Undefined on iPhones, where
   * the user has to enter management mode again.
   */
  private baseName: string | undefined;
  private restartCount = 0;
  private nameRequest: Promise<void> | undefined;

  constructor(private readonly store: ManagedLockStore) {
    this.popup = new CountdownPopup(store, anyManagementScreen(store));
  }

  /** Call this while the phone is still connected to the hotspot. */
  loadHotspotName(): Promise<void> {
    this.nameRequest ??= this.readHotspotName();
    return this.nameRequest;
  }

  private async readHotspotName(): Promise<void> {
    if (isAndroid()) {
      const { data } = await appWide().getWifiName();
      this.baseName = data?.curWifiSSID;
      this.restartCount = data?.ssidSuffixNum ?? 0;
    }
  }

  /**
   * Joins the restarted hotspot. Before Android 10, the phone has to find it first. Since Android 10, the
   * system searches for it and asks the user to confirm.
   */
  async rejoin(): Promise<boolean> {
    await this.loadHotspotName();
    this.restartCount += 1;
    // `false`: doesn't leave the hotspot, which restarts anyway.
    await lockConnection().tcpSocketDisconnect(false);
    if (!this.baseName) {
      return this.showReasonAndExit();
    }
    if (device.apiLevel < ANDROID_10_API_LEVEL) {
      return this.runOrExit(
        async () => (await this.waitForHotspot()) && (await this.join()) && this.connect(),
      );
    }
    await this.showJoinGuide();
    return this.runOrExit(async () => (await this.join()) && this.connect());
  }

  /** For a lost connection to a hotspot that hasn't restarted. */
  reconnect(): Promise<boolean> {
    return this.runOrExit(() => this.connect());
  }

  /** Ends management mode if `work` fails, because the lock is then unreachable. */
  private async runOrExit(work: () => Promise<boolean>): Promise<boolean> {
    const options = { delay: 0, message: networkJoin.message, isUncancellable: true };
    return (await this.store.showLoadingWhile(work(), options)) || this.showReasonAndExit();
  }

  private get name() {
    return `${this.baseName}_${this.restartCount}`;
  }

  private async waitForHotspot(): Promise<boolean> {
    for (let scan = 0; scan < MAX_SCANS; scan += 1) {
      await this.pause(SCAN_INTERVAL_MS);
      const { data: found } = await appWide().scanAPDevices(this.name);
      if (found?.length) {
        return true;
      }
    }
    return false;
  }

  private showJoinGuide(): Promise<void> {
    return new Promise((resolve) => {
      this.popup.start(
        POPUP_DURATION_S,
        (left) => ({
          headerTitle: '连接网络',
          content: `由于信道不同，门锁连接此 WiFi 后，手机需要重连门锁热点，如遇到下图所示弹窗，请选择"${this.name}"。`,
          contentView: () => <JoinGuide network={this.name} />,
          confirmBtnTxt: `知道了(${left}s)`,
          confirmBtnOnPress: resolve,
        }),
        resolve,
      );
    });
  }

  private async join(): Promise<boolean> {
    const network = { SSID: this.name, authMode: OPEN };
    for (let tries = 1; ; tries += 1) {
      const start = Date.now();
      const { data: hasJoined = false } = await appWide().connectDeviceAP(network);
      const hasUserAnswered = Date.now() - start > MIN_USER_RESPONSE_MS;
      if (hasJoined || hasUserAnswered || tries === MAX_JOIN_ATTEMPTS) {
        return hasJoined;
      }
      await this.pause(RETRY_DELAY_MS);
    }
  }

  private async connect(): Promise<boolean> {
    for (let tries = 0; tries < MAX_CONNECT_ATTEMPTS; tries += 1) {
      await this.pause(RETRY_DELAY_MS);
      if (await this.connectOnce()) {
        return true;
      }
    }
    return false;
  }

  private connectOnce(): Promise<boolean> {
    return new Promise((resolve) => {
      const removeListener = this.store.addListener(
        EventType.EVENT_TYPE_ON_TCP_SOCKET_CONNECT_STATUS_CHANGED,
        (status) => {
          // The old connection may report its end only now.
          if (status !== DISCONNECT) {
            removeListener();
            resolve(status === CONNECT_SUCCESS);
          }
        },
      );
      lockConnection().tcpSocketConnect(2000);
    });
  }

  private showReasonAndExit(): false {
    const leave = () => this.store.exitManage();
    this.popup.start(
      POPUP_DURATION_S,
      (left) => ({
        headerTitle: '连接网络',
        content:
          '由于所选 WiFi 与门锁热点信道不同，门锁连接此 WiFi 后，手机需重新进入管理模式，才能继续管理。',
        confirmBtnTxt: `知道了(${left}s)`,
        confirmBtnOnPress: leave,
      }),
      leave,
    );
    return false;
  }

  private pause(milliseconds: number) {
    return new Promise<void>((resolve) => this.store.runAfter(milliseconds, resolve));
  }
}
