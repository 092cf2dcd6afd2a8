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
/** Some lost connections aren't reported, so the app checks regularly. */
const CHECK_INTERVAL_MS = 3000;

/** These screens reconnect themselves, because the lock may restart its hotspot when it joins a network. */
const networkScreens: readonly (string | undefined)[] = ['WiFiList', 'wiFiSet'];
const isChangingNetwork = () =>
  isManagedOnHotspot() && networkScreens.includes(Config.getInstance().getCurrentRouteName());

/** Monitors the connection to the managed lock on all screens of management mode. */
export class LockConnection {
  /** False after the connection was lost for good. */
  isAlive = true;
  private reconnects = 0;

  /** `leave`: called when the user closes the popup about the lost connection. */
  constructor(
    private readonly store: ManagedLockStore,
    private readonly leave: () => void,
  ) {}

  watch(): void {
    const { store } = this;
    store.addListener(EventType.EVENT_TYPE_ON_RECEIVE_F8_DEVICE_MESSAGE, ({ cmd }) => {
      // The lock is busy if another user manages it now.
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

  /**
   * Reconnects to the lock's hotspot if the connection is lost. Over Bluetooth, the phone can't reconnect,
   * because the lock connects to the phone.
   */
  async check(): Promise<void> {
    if (!this.isWatching()) {
      return;
    }
    const { data: isConnected } = await appWide().checkLockConnected();
    // `isConnected` is undefined if the check itself fails.
    if (isConnected !== false || !this.isWatching()) {
      return;
    }
    if (isManagedOnHotspot()) {
      this.reconnect();
    } else {
      this.handleLost();
    }
  }

  private handleLost(leave = this.leave): void {
    if (this.isAlive) {
      this.isAlive = false;
      showConnectionLost(this.store, leave);
    }
  }

  /** False while a lost connection is expected or handled elsewhere. */
  private isWatching() {
    const isManaged = this.isAlive && channel().shouldBeConnected;
    return isManaged && this.store.appStateActive && !isChangingNetwork();
  }

  private handleTcpStatus(status: number) {
    if (status === CONNECT_SUCCESS) {
      this.reconnects = 0;
      // A toast would cover the text of a popup.
      if (!isChangingNetwork() && !overlayStack.hasVisibleOverlay) {
        this.store.pageView.showHUDMessage('连接已恢复');
      }
    } else if ((status === CONNECT_FAILURE || status === NO_ROUTE_TO_HOST) && this.isWatching()) {
      // CONNECT_FAILURE can also mean that an open connection has broken.
      if (this.reconnects < MAX_RECONNECTS) {
        // The user may end management mode during the delay.
        this.store.runAfter(500, () => this.isWatching() && this.reconnect());
      } else {
        // The lock is unreachable, so this sends no exit command.
        this.handleLost(() => endManageAndGoBack(this.store));
      }
    }
  }

  /** `handleTcpStatus` receives the result. */
  private reconnect() {
    this.reconnects += 1;
    channel().tcpSocketConnect(1000);
  }
}
