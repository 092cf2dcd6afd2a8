import { appWide } from '@orsel/appwide/AppWideController';
import { connections } from '@orsel/foundation/constants/connections';
import { EventType } from '@orsel/foundation/constants/EventType';
import { Config } from '@orsel/foundation/session/Config';
import type { ManagedLockStore } from '@orsel/framework/manage/ManagedLockStore';
import { overlayStack } from '@orsel/framework/overlay/overlayStack';
import { PeripheralBleConstant as ble } from '@orsel/lockchannel/PeripheralBleConstant';
import { PeripheralBleService } from '@orsel/lockchannel/PeripheralBleService';
import { isManagedOnHotspot } from '../isManagedOnHotspot';
import { endManageAndGoBack, showConnectionLost } from '../showConnectionLost';

const { CONNECT_SUCCESS, CONNECT_FAILURE, NO_ROUTE_TO_HOST } =
  connections.TCP_SOCKET_CONNECT_STATUS;
const channel = () => PeripheralBleService.getInstance();

const MAX_RECONNECTS = 5;
/** Milliseconds between two looks whether the lock is still there: over Bluetooth nobody tells. */
const CHECK_INTERVAL_MS = 3000;

/** They let the link over Wi-Fi end and begin it anew themselves, while the lock changes its network. */
const networkScreens: readonly (string | undefined)[] = ['WiFiList', 'wiFiSet'];
const isChangingNetwork = () =>
  isManagedOnHotspot() && networkScreens.includes(Config.getInstance().getCurrentRouteName());

/** Watches the link to the lock for as long as the lock is managed, whichever screen is in front. */
export class LockConnection {
  isAlive = true;
  /** Since the link over TCP was lost. */
  private reconnects = 0;

  /** `leave`: the way out when the lock, or the phone's Bluetooth, has ended it. */
  constructor(
    private readonly store: ManagedLockStore,
    private readonly leave: () => void,
  ) {}

  watch(): void {
    const { store } = this;
    store.addListener(EventType.EVENT_TYPE_ON_RECEIVE_F8_DEVICE_MESSAGE, ({ cmd }) => {
      if (cmd === ble.BLE_P_CMD_EXIT_MNG_MODE_NOTI || cmd === ble.BLE_P_CMD_LOCK_BUSY_NOTI) {
        this.handleLost();
      }
    });
    store.addListener(EventType.EVENT_TYPE_ON_BLE_CHANGE_STATE, (state) => {
      if (state === ble.BLUETOOTH_STATE_CLOSE) {
        this.handleLost();
      }
    });
    store.addListener(EventType.EVENT_TYPE_ON_TCP_SOCKET_CONNECT_STATUS_CHANGED, (status) =>
      this.handleTcpStatus(status),
    );
    store.runEvery(CHECK_INTERVAL_MS, () => this.check());
  }

  /** The phone may have slept, or the lock may have gone. */
  async check(): Promise<void> {
    if (!this.isWatching()) {
      return;
    }
    const { data: isConnected } = await appWide().checkLockConnected();
    if (isConnected !== false || !this.isWatching()) {
      return;
    }
    if (isManagedOnHotspot()) {
      this.reconnect();
    } else {
      this.handleLost();
    }
  }

  /** There is nothing left to manage. */
  private handleLost(leave = this.leave): void {
    if (this.isAlive) {
      this.isAlive = false;
      showConnectionLost(this.store, leave);
    }
  }

  /** Nobody misses the link of a lock that the user has left. */
  private isWatching() {
    const isManaged = this.isAlive && channel().shouldBeConnected;
    return isManaged && this.store.appStateActive && !isChangingNetwork();
  }

  private handleTcpStatus(status: number) {
    if (status === CONNECT_SUCCESS) {
      this.reconnects = 0;
      // A toast would lie over the words of a pop-up.
      if (!isChangingNetwork() && !overlayStack.hasVisibleOverlay) {
        this.store.pageView.showHUDMessage('连接已恢复');
      }
    } else if ((status === CONNECT_FAILURE || status === NO_ROUTE_TO_HOST) && this.isWatching()) {
      if (this.reconnects < MAX_RECONNECTS) {
        // The user may leave meanwhile.
        this.store.runAfter(500, () => this.isWatching() && this.reconnect());
      } else {
        this.handleLost(() => endManageAndGoBack(this.store));
      }
    }
  }

  private reconnect() {
    this.reconnects += 1;
    channel().tcpSocketConnect(1000);
  }
}
