import { appWide } from '@orsel/appwide/AppWideController';
import { connections } from '@orsel/foundation/constants/connections';
import { EventType } from '@orsel/foundation/constants/EventType';
import { isAndroid } from '@orsel/foundation/screen/PlatformUtils';
import { CountdownPopup } from '@orsel/framework/manage/CountdownPopup';
import type { ManagedLockStore } from '@orsel/framework/manage/ManagedLockStore';
import { stayOf } from '@orsel/framework/manage/stayOf';
import { PeripheralBleService } from '@orsel/lockchannel/PeripheralBleService';
import { device } from '@platform/device';
import { OPEN } from './isSecured';
import { JoinGuide } from './JoinGuide';
import { joining } from './joining';

const { CONNECT_SUCCESS, DISCONNECT } = connections.TCP_SOCKET_CONNECT_STATUS;
const link = () => PeripheralBleService.getInstance();

/** From this one on Android asks the user before the phone joins a network. */
const ANDROID_10 = 29;
/** Seconds that the user has to read what happens. */
const READING_TIME = 10;
const MOST_SCANS = 11;
const SCAN_GAP = 5000;
const MOST_CONNECTIONS = 5;
const CONNECTION_GAP = 1000;
/** How often the phone tries to join the new network, which a slow lock may need 10 s for. */
const MOST_JOININGS = 20;
/** Milliseconds after which a refusal is that of the user, whom the phone has asked. */
const ANSWERING_TIME = 1000;

/**
 * One radio of the lock serves two networks: its own, on which the phone manages it, and that of the home.
 * Where these differ in their channels, the lock's own one ends and begins anew under another name.
 */
export class HotspotMove {
  private readonly popup: CountdownPopup;
  /** Without the number of the move, which ends it. Only Android tells it, or lets an app join networks. */
  private baseName: string | undefined;
  private moves = 0;
  private learning: Promise<void> | undefined;

  constructor(private readonly store: ManagedLockStore) {
    this.popup = new CountdownPopup(store, stayOf(store));
  }

  /** While the phone is still there. */
  learnName(): Promise<void> {
    this.learning ??= this.askName();
    return this.learning;
  }

  private async askName(): Promise<void> {
    if (isAndroid()) {
      const { data } = await appWide().getWifiName();
      this.baseName = data?.curWifiSSID;
      this.moves = data?.ssidSuffixNum ?? 0;
    }
  }

  /** Has the phone go after the lock. False: the management ends, and the user knows why. */
  async follow(): Promise<boolean> {
    await this.learnName();
    this.moves += 1;
    await link().tcpSocketDisconnect(false);
    const isThere = !!this.baseName && (await this.prepare()) && (await this.join());
    return isThere ? this.connectAgain() : this.sendAway();
  }

  /** The same for a link that was lost on a network which has stayed. */
  async connectAgain(): Promise<boolean> {
    return (await this.whileJoining(this.connectSoon())) || this.sendAway();
  }

  private get name() {
    return `${this.baseName}_${this.moves}`;
  }

  /** An older phone joins at once, and has to see the network first; a newer one asks the user. */
  private prepare(): Promise<boolean> {
    return device.apiLevel < ANDROID_10 ? this.whileJoining(this.find()) : this.explain();
  }

  private async find(): Promise<boolean> {
    for (let scan = 0; scan < MOST_SCANS; scan += 1) {
      await this.pause(SCAN_GAP);
      const { data: found } = await appWide().scanAPDevices(this.name);
      if (found?.length) {
        return true;
      }
    }
    return false;
  }

  private explain(): Promise<boolean> {
    return new Promise((resolve) => {
      const goOn = () => resolve(true);
      this.popup.start(
        READING_TIME,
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

  private join(): Promise<boolean> {
    return this.whileJoining(this.joinSoon());
  }

  private async joinSoon(): Promise<boolean> {
    const network = { SSID: this.name, authMode: OPEN };
    for (let tries = 1; ; tries += 1) {
      const start = Date.now();
      const { data: hasJoined = false } = await appWide().connectDeviceAP(network);
      const wasAsked = Date.now() - start > ANSWERING_TIME;
      if (hasJoined || wasAsked || tries === MOST_JOININGS) {
        return hasJoined;
      }
      await this.pause(CONNECTION_GAP);
    }
  }

  private async connectSoon(): Promise<boolean> {
    for (let tries = 0; tries < MOST_CONNECTIONS; tries += 1) {
      await this.pause(CONNECTION_GAP);
      if (await this.connect()) {
        return true;
      }
    }
    return false;
  }

  private connect(): Promise<boolean> {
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

  private sendAway(): false {
    const leave = () => this.store.exitManage();
    this.popup.start(
      READING_TIME,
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

  private whileJoining<Answer>(work: Promise<Answer>) {
    return this.store.whileLoading(work, { delay: 0, message: joining.message });
  }

  private pause(milliseconds: number) {
    return new Promise<void>((resolve) => this.store.after(milliseconds, resolve));
  }
}
