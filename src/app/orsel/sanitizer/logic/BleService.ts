import { EventType } from '@orsel/foundation/constants/EventType';
import { AppEventBus } from '@orsel/foundation/events/AppEventBus';
import { Log, Log_W } from '@orsel/foundation/log/Log';
import { onNextSignOut } from '@orsel/foundation/session/signOutCallbacks';
import type { DiscoveredSanitizer } from '@platform/native/BleModule';
import { BleConstant } from './BleConstant';
import { BleManager } from './BleManager';
import { sanitizerManagement } from './SanitizerManagement';
import { sanitizerMessages } from './SanitizerMessageController';

declare module '@orsel/foundation/events/EventPayloads' {
  interface EventPayloads {
    onDiscoverDevice: DiscoveredSanitizer;
    onUpgradeDevProgress: unknown;
  }
}

const disconnectCurrent = () => BleService.getInstance().disconnectCurrent();

/** The app's Bluetooth connection to a sanitizer. It doesn't reconnect automatically. */
export class BleService extends BleManager {
  private static instance?: BleService;

  /** MAC address of the sanitizer that is connected or connecting. */
  private currentDeviceMac?: string;
  private isInit = false;

  static getInstance(): BleService {
    BleService.instance ??= new BleService();
    return BleService.instance;
  }

  init(): void {
    if (this.isInit) {
      return;
    }
    this.isInit = true;
    Log('CentralBleService init ....');
    this.addListener('onReceiveData', (event) => {
      if (event) {
        sanitizerMessages().handleReceiveSanitizerRawData(
          event.value,
          this.currentDeviceMac,
          BleConstant.MSG_TYPE.BLE,
        );
      }
    });
    this.addListener('onBleConnectState', (event) => {
      if (event) {
        this.onBleConnectState(event.state);
      }
    });
    this.addListener('onUpgradeDevProgress', (progress) => {
      if (progress) {
        AppEventBus.emit(EventType.EVENT_TYPE_ON_UPGRADE_DEV_PROGRESS, progress);
      }
    });
    this.addListener('onDiscoverDevice', (device) => {
      if (device) {
        AppEventBus.emit(EventType.EVENT_TYPE_ON_DISCOVER_DEVICE, device);
      }
    });
  }

  override connectDevice(mac: string, connectType: number): Promise<void> {
    this.currentDeviceMac = mac;
    // Otherwise the next user could send commands over this user's authenticated connection.
    onNextSignOut(disconnectCurrent);
    return super.connectDevice(mac, connectType);
  }

  override disConnected(mac: string): Promise<void> {
    this.currentDeviceMac = undefined;
    return super.disConnected(mac);
  }

  disconnectCurrent(): void {
    if (this.currentDeviceMac) {
      this.disConnected(this.currentDeviceMac).catch((error) =>
        Log_W('The connection to the sanitizer could not be closed', error),
      );
    }
  }

  private onBleConnectState(state: number) {
    if (state !== BleConstant.BIND_SUCCESS) {
      this.currentDeviceMac = undefined;
    }
    sanitizerManagement.onBleConnectState(state);
  }
}
