import { BleConstant as ble } from '@orsel/sanitizer/logic/BleConstant';
import { handleSanitizerFrame } from '../devices/sanitizer/handleSanitizerFrame';
import type { Sanitizer } from '../devices/sanitizer/Sanitizer';
import type { SanitizerLink } from '../devices/sanitizer/SanitizerLink';
import { sanitizerRegistry } from '../devices/sanitizer/SanitizerRegistry';
import { ServiceError } from '../ServiceError';
import { perWorld } from '../world/perWorld';
import type { World } from '../world/World';
import { bluetooth } from './Bluetooth';

const permission = 'android.permission.BLUETOOTH_SCAN';

const SCAN_INTERVAL_MS = 300;
const CONNECT_DELAY_MS = 100;

/** Part of the sanitizer's advertisement. Both bytes are 1 while the sanitizer can be added. */
const manufacturerData = ({ isPairing }: Sanitizer) => [1, isPairing ? 1 : 0];

/** The phone's Bluetooth connection to a sanitizer. */
class SanitizerRadio {
  private connection: { sanitizer: Sanitizer; link: SanitizerLink } | undefined;
  stopScan = () => {};
  private cancelConnect = () => {};

  constructor(private readonly world: World) {
    world.phone.onAppStart(() => this.reset());
    bluetooth(world).onSwitched((on) => {
      this.reset();
      this.emitState(on ? ble.BLE_ON : ble.BLE_OFF);
    });
  }

  get state(): number {
    if (!bluetooth(this.world).isSupported) {
      return ble.BLUETOOTH_NOT_SUPPORT;
    }
    if (!bluetooth(this.world).on) {
      return ble.BLUETOOTH_NOT_OPEN;
    }
    return this.world.phone.refusedPermissions.has(permission)
      ? ble.BLUETOOTH_NOT_AUTH
      : ble.BLUETOOTH_OPEN_SUCCESS;
  }

  /** Without `address`, reports all sanitizers in range. */
  startScan(address: string | undefined, timeoutMs: number) {
    this.requirePower();
    this.stopScan();
    const { clock, phone } = this.world;
    const end = clock.now() + timeoutMs;
    const scan = () => {
      for (const sanitizer of this.sanitizersInRange) {
        const { address: mac } = sanitizer;
        if (!address || mac === address) {
          const device = { mac, manufacturerData: manufacturerData(sanitizer) };
          phone.emit('BleModule', 'onDiscoverDevice', device);
        }
      }
      if (clock.now() < end) {
        this.stopScan = clock.schedule(SCAN_INTERVAL_MS, scan);
      }
    };
    this.stopScan = clock.schedule(SCAN_INTERVAL_MS, scan);
  }

  connect(address: string) {
    this.requirePower();
    this.reset();
    this.cancelConnect = this.world.clock.schedule(CONNECT_DELAY_MS, () => {
      const sanitizer = this.sanitizersInRange.find((one) => one.address === address);
      if (!sanitizer) {
        this.emitState(ble.NOT_FOUND_DEVICE);
      } else if (sanitizer.faults.refusesConnection) {
        this.emitState(ble.BLE_CONNECT_ERROR);
      } else {
        this.connection = { sanitizer, link: this.createLink() };
        sanitizer.connect(this.connection.link);
        this.emitState(ble.BIND_SUCCESS);
      }
    });
  }

  disconnect() {
    const wasConnected = this.connection !== undefined;
    this.reset();
    if (wasConnected) {
      this.emitState(ble.BLE_DISCONNECTED);
    }
  }

  send(frame: Buffer) {
    if (!this.connection) {
      throw new ServiceError('ERROR_BLE_ERROR', 'No sanitizer is connected');
    }
    handleSanitizerFrame(this.connection.sanitizer, frame, this.connection.link);
  }

  get connectedSanitizer(): Sanitizer | undefined {
    return this.connection?.sanitizer;
  }

  private get sanitizersInRange(): Sanitizer[] {
    return sanitizerRegistry(this.world).all.filter(({ isAdvertising }) => isAdvertising);
  }

  private createLink(): SanitizerLink {
    const link: SanitizerLink = {
      isAuthenticated: false,
      send: (frame) => {
        if (this.connection?.link === link) {
          this.world.phone.emit('BleModule', 'onReceiveData', { value: [...frame] });
        }
      },
      close: () => {
        if (this.connection?.link === link) {
          this.disconnect();
        }
      },
    };
    return link;
  }

  private reset() {
    this.stopScan();
    this.cancelConnect();
    const { connection } = this;
    this.connection = undefined;
    connection?.sanitizer.disconnect(connection.link);
  }

  private requirePower() {
    if (this.state !== ble.BLUETOOTH_OPEN_SUCCESS) {
      throw new ServiceError('ERROR_BLE_ERROR', 'Bluetooth is off');
    }
  }

  private emitState(state: number) {
    this.world.phone.emit('BleModule', 'onBleConnectState', { state });
  }
}

export const sanitizerRadio = perWorld((world) => new SanitizerRadio(world));
