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
const link = () => PeripheralBleService.getInstance();

/** From this one on Android asks the user before the phone joins a network. */
const ANDROID_10_API_LEVEL = 29;
/** Seconds that the user has to read what happens. */
const POPUP_DURATION_S = 10;
const MAX_SCANS = 11;
const SCAN_INTERVAL_MS = 5000;
const MAX_CONNECT_ATTEMPTS = 5;
const RETRY_DELAY_MS = 1000;
/** How often the phone tries to join the new network, which a slow lock may need 10 s for. */
const MAX_JOIN_ATTEMPTS = 20;
/** Milliseconds after which a refusal is that of the user, whom the phone has asked. */
const MIN_USER_RESPONSE_MS = 1000;

/**
 * One radio of the lock serves two networks: its own, on which the phone manages it, and that of the home.
 * Where these differ in their channels, the lock's own one ends and begins anew under another name.
 */
export class HotspotReconnector {
  private readonly popup: CountdownPopup;
  /** Without the number of the move, which ends it. Only Android tells it, or lets an app join networks. */
  private baseName: string | undefined;
  private moveCount = 0;
  private nameRequest: Promise<void> | undefined;

  constructor(private readonly store: ManagedLockStore) {
    this.popup = new CountdownPopup(store, anyManagementScreen(store));
  }

  /** While the phone is still there. */
  loadHotspotName(): Promise<void> {
    this.nameRequest ??= this.readHotspotName();
    return this.nameRequest;
  }

  private async readHotspotName(): Promise<void> {
    if (isAndroid()) {
      const { data } = await appWide().getWifiName();
      this.baseName = data?.curWifiSSID;
      this.moveCount = data?.ssidSuffixNum ?? 0;
    }
  }

  /**
   * Has the phone go after the lock: an older one joins at once, and has to see the network first; a newer one
   * asks the user. False: the management ends, and the user knows why.
   */
  async rejoin(): Promise<boolean> {
    await this.loadHotspotName();
    this.moveCount += 1;
    await link().tcpSocketDisconnect(false);
    if (!this.baseName) {
      return this.explainAndExit();
    }
    if (device.apiLevel < ANDROID_10_API_LEVEL) {
      return this.runOrExit(
        async () => (await this.waitForHotspot()) && (await this.join()) && this.connect(),
      );
    }
    await this.explain();
    return this.runOrExit(async () => (await this.join()) && this.connect());
  }

  /** The same for a link that was lost on a network which has stayed. */
  reconnect(): Promise<boolean> {
    return this.runOrExit(() => this.connect());
  }

  /** Without the lock nothing can be managed. So it goes on for whoever doesn't wait, and they learn its end. */
  private async runOrExit(work: () => Promise<boolean>): Promise<boolean> {
    const options = { delay: 0, message: networkJoin.message, isUncancellable: true };
    return (await this.store.showLoadingWhile(work(), options)) || this.explainAndExit();
  }

  private get name() {
    return `${this.baseName}_${this.moveCount}`;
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

  private explain(): Promise<void> {
    return new Promise((goOn) => {
      this.popup.start(
        POPUP_DURATION_S,
        (left) => ({
          headerTitle: '连接网络',
          content: `由于信道不同，门锁连接此 WiFi 后，手机需要重连门锁热点，如遇到下图所示弹窗，请选择"${this.name}"。`,
          contentView: () => <JoinGuide network={this.name} />,
          confirmBtnTxt: `知道了(${left}s)`,
          confirmBtnOnPress: goOn,
        }),
        goOn,
      );
    });
  }

  private async join(): Promise<boolean> {
    const network = { SSID: this.name, authMode: OPEN };
    for (let tries = 1; ; tries += 1) {
      const start = Date.now();
      const { data: hasJoined = false } = await appWide().connectDeviceAP(network);
      const wasAsked = Date.now() - start > MIN_USER_RESPONSE_MS;
      if (hasJoined || wasAsked || tries === MAX_JOIN_ATTEMPTS) {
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
      const stop = this.store.addListener(
        EventType.EVENT_TYPE_ON_TCP_SOCKET_CONNECT_STATUS_CHANGED,
        (status) => {
          // The end of the former link may come as late as this.
          if (status !== DISCONNECT) {
            stop();
            resolve(status === CONNECT_SUCCESS);
          }
        },
      );
      link().tcpSocketConnect(2000);
    });
  }

  private explainAndExit(): false {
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
