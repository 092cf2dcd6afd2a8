import { requestLocationPermission } from '@orsel/cloud/permissions/PermissionUtils';
import { connections } from '@orsel/foundation/constants/connections';
import { EventType } from '@orsel/foundation/constants/EventType';
import { mapOutcome } from '@orsel/foundation/results/mapOutcome';
import type { Operation } from '@orsel/foundation/results/Outcome';
import type { LockMessageHandlers } from '@orsel/framework/manage/ManagedLockStore';
import { managedLock } from '@orsel/lockchannel/BleMessageController';
import { managedNetwork } from '@orsel/lockchannel/NetController';
import { PeripheralBleConstant as ble } from '@orsel/lockchannel/PeripheralBleConstant';
import { PeripheralBleService } from '@orsel/lockchannel/PeripheralBleService';
import type { LockHotspot } from '@orsel/lockchannel/records/LockHotspot';
import { actionBound } from 'mobx';
import { showConnectionLost } from '../../showConnectionLost';
import { HotspotReconnector } from './HotspotReconnector';
import { LMWiFiListPageStore } from './LMWiFiListPageStore';
import { networkJoin } from './networkJoin';

const { CONNECT_SUCCESS, DISCONNECT } = connections.TCP_SOCKET_CONNECT_STATUS;

/**
 * For locks that are managed over their hotspot. The hotspot restarts if the lock joins a network on another
 * channel.
 */
export class WifiLockLMWiFiListPageStore extends LMWiFiListPageStore {
  private readonly reconnector = new HotspotReconnector(this);
  private hasLocationPermission = false;
  private isJoining = false;
  /**
   * The current attempt to reconnect. Stays set after a failure: management mode then ends, so the app must
   * not try again.
   */
  private recovery: Promise<boolean> | undefined;

  protected override readonly lockMessageHandlers: LockMessageHandlers = {
    // The lock sends this before it restarts its hotspot.
    [ble.BLE_P_CMD_CLOSE_SOCKET_NOTI]: () => this.recover(() => this.reconnector.rejoin()),
  };

  override componentWillMount(): void {
    super.componentWillMount();
    this.addListener(EventType.EVENT_TYPE_ON_TCP_SOCKET_CONNECT_STATUS_CHANGED, (status) => {
      const connection = PeripheralBleService.getInstance();
      if (status === CONNECT_SUCCESS || this.recovery || !connection.shouldBeConnected) {
        return;
      }
      if (this.isJoining) {
        this.recover(() => this.reconnector.reconnect());
      } else if (status === DISCONNECT) {
        // The app closes the connection itself if the lock is silent for a while, and then has to reopen it.
        connection.tcpSocketConnect();
      } else {
        showConnectionLost(this);
      }
    });
  }

  /** The phone only reveals the name of its network to apps with the location permission. */
  protected override async startScanning(): Promise<void> {
    this.hasLocationPermission = await requestLocationPermission();
    if (this.hasLocationPermission) {
      this.reconnector.loadHotspotName();
      super.startScanning();
    } else {
      this.pageView.showHUDMessage('获取位置权限失败,请在设置中允许。');
      this.networkScan.fail();
    }
  }

  @actionBound override scan(): Promise<void> {
    return this.hasLocationPermission ? super.scan() : this.startScanning();
  }

  /** If the lock's hotspot restarts, the answer is lost. The app then reconnects and reads the result. */
  protected override async join(network: LockHotspot): Operation<number | undefined> {
    this.isJoining = true;
    const outcome = await super.join(network);
    const { recovery } = this;
    const isReconnected = outcome.failure && (await recovery);
    this.isJoining = false;
    if (isReconnected) {
      return readJoinResult();
    }
    // Undefined if reconnecting has failed, because the user has already seen the reason.
    return outcome.failure && recovery ? { data: undefined } : outcome;
  }

  private async recover(reconnect: () => Promise<boolean>): Promise<void> {
    if (this.recovery) {
      return;
    }
    this.recovery = reconnect();
    if (await this.recovery) {
      this.recovery = undefined;
      if (!this.isJoining) {
        // The hotspot has restarted for another reason, e.g. because the lock's Wi-Fi was turned on. The
        // lock's messages were lost meanwhile, so this refreshes the lock's state in `managedLock()`.
        await readJoinResult();
        managedLock().sendGetLockInfoFromLock();
        if (this.lock?.wifiEnable) {
          this.scan();
        }
      }
    }
  }
}

/** Reads the result of the last attempt to join a network. */
function readJoinResult(): Operation<number> {
  const request = managedLock().requests.sendAndWait(
    () => managedNetwork().sendConfigNetworkResult(),
    ble.BLE_CMD_GET_CONFIG_NETWORK_RESULT_RET,
    { timeoutMs: networkJoin.timeoutMs },
  );
  return mapOutcome(request, ({ retCode }) => retCode);
}
