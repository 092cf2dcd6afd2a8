import { appWide } from '@orsel/appwide/AppWideController';
import { connections } from '@orsel/foundation/constants/connections';
import { EventType } from '@orsel/foundation/constants/EventType';
import { Config } from '@orsel/foundation/session/Config';
import type { ManagedLockStore } from '@orsel/framework/manage/ManagedLockStore';
import { overlayStack } from '@orsel/framework/overlay/overlayStack';
import { PeripheralBleConstant as ble } from '@orsel/lockchannel/PeripheralBleConstant';
import { PeripheralBleService } from '@orsel/lockchannel/PeripheralBleService';
import { isManagedOnHotspot } from '../isManagedOnHotspot';
import { goBackWithoutLock, tellLost } from '../showConnectionLost';

const { CONNECT_SUCCESS, CONNECT_FAILURE, NO_ROUTE_TO_HOST } =
  connections.TCP_SOCKET_CONNECT_STATUS;
const channel = () => PeripheralBleService.getInstance();

const MOST_TRIES = 5;
/** Milliseconds between two looks whether the lock is still there: over Bluetooth nobody tells. */
const LOOK_GAP = 3000;

/** They let the link over Wi-Fi end and begin it anew themselves, while the lock changes its network. */
const networkScreens: readonly (string | undefined)[] = ['WiFiList', 'wiFiSet'];
const isChangingNetwork = () =>
  isManagedOnHotspot() && networkScreens.includes(Config.getInstance().getCurrentRouteName());

/** Watches the link to the lock for as long as the lock is managed, whichever screen is in front. */
export class LockLink {
  isAlive = true;
  /** Since the link over TCP was lost. */
  private tries = 0;

  /** `leave`: the way out when the lock, or the phone's Bluetooth, has ended it. */
  constructor(
    private readonly store: ManagedLockStore,
    private readonly leave: () => void,
  ) {}

  watch(): void {
    const { store } = this;
    store.addListener(EventType.EVENT_TYPE_ON_RECEIVE_F8_DEVICE_MESSAGE, ({ cmd }) => {
      if (cmd === ble.BLE_P_CMD_EXIT_MNG_MODE_NOTI || cmd === ble.BLE_P_CMD_LOCK_BUSY_NOTI) {
        this.lose();
      }
    });
    store.addListener(EventType.EVENT_TYPE_ON_BLE_CHANGE_STATE, (state) => {
      if (state === ble.BLUETOOTH_STATE_CLOSE) {
        this.lose();
      }
    });
    store.addListener(EventType.EVENT_TYPE_ON_TCP_SOCKET_CONNECT_STATUS_CHANGED, (status) =>
      this.hearOfTcp(status),
    );
    store.every(LOOK_GAP, () => this.check());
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
      this.connectAgain();
    } else {
      this.lose();
    }
  }

  /** There is nothing left to manage. */
  private lose(leave = this.leave): void {
    if (this.isAlive) {
      this.isAlive = false;
      tellLost(this.store, leave);
    }
  }

  /** Nobody misses the link of a lock that the user has left. */
  private isWatching() {
    const isManaged = this.isAlive && channel().isWanted;
    return isManaged && this.store.appStateActive && !isChangingNetwork();
  }

  private hearOfTcp(status: number) {
    if (status === CONNECT_SUCCESS) {
      this.tries = 0;
      // A toast would lie over the words of a pop-up.
      if (!isChangingNetwork() && !overlayStack.isCovering) {
        this.store.pageView.showHUDMessage('连接已恢复');
      }
    } else if ((status === CONNECT_FAILURE || status === NO_ROUTE_TO_HOST) && this.isWatching()) {
      if (this.tries < MOST_TRIES) {
        // The user may leave meanwhile.
        this.store.after(500, () => this.isWatching() && this.connectAgain());
      } else {
        this.lose(() => goBackWithoutLock(this.store));
      }
    }
  }

  private connectAgain() {
    this.tries += 1;
    channel().tcpSocketConnect(1000);
  }
}
