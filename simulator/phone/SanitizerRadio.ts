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

/** How long it takes to hear of a sanitizer, and to reach it. */
const SCAN_INTERVAL_MS = 300;
const CONNECT_DELAY_MS = 100;

/** What sanitizers send along when they make themselves known. */
const manufacturerData = ({ isPairing }: Sanitizer) => [1, isPairing ? 1 : 0];

/** The phone's Bluetooth towards sanitizers: here the phone looks for them, and connects. */
class SanitizerRadio {
  private connection: { sanitizer: Sanitizer; link: SanitizerLink } | undefined;
  stopScan = () => {};
  private stopApproach = () => {};

  constructor(private readonly world: World) {
    world.phone.onAppStart(() => this.forget());
    bluetooth(world).onSwitched((on) => {
      this.forget();
      this.tell(on ? ble.BLE_ON : ble.BLE_OFF);
    });
  }

  get state(): number {
    if (!bluetooth(this.world).exists) {
      return ble.BLUETOOTH_NOT_SUPPORT;
    }
    if (!bluetooth(this.world).on) {
      return ble.BLUETOOTH_NOT_OPEN;
    }
    return this.world.phone.refusedPermissions.has(permission)
      ? ble.BLUETOOTH_NOT_AUTH
      : ble.BLUETOOTH_OPEN_SUCCESS;
  }

  /** For one address, or for all that are there, so many milliseconds. */
  startScan(address: string | undefined, timeout: number) {
    this.expectPower();
    this.stopScan();
    const { clock, phone } = this.world;
    const end = clock.now() + timeout;
    const look = () => {
      for (const sanitizer of this.near) {
        const { address: mac } = sanitizer;
        if (!address || mac === address) {
          const device = { mac, manufacturerData: manufacturerData(sanitizer) };
          phone.emit('BleModule', 'onDiscoverDevice', device);
        }
      }
      if (clock.now() < end) {
        this.stopScan = clock.schedule(SCAN_INTERVAL_MS, look);
      }
    };
    this.stopScan = clock.schedule(SCAN_INTERVAL_MS, look);
  }

  connect(address: string) {
    this.expectPower();
    this.forget();
    this.stopApproach = this.world.clock.schedule(CONNECT_DELAY_MS, () => {
      const sanitizer = this.near.find((one) => one.address === address);
      if (!sanitizer) {
        this.tell(ble.NOT_FOUND_DEVICE);
      } else if (sanitizer.faults.refusesConnection) {
        this.tell(ble.BLE_CONNECT_ERROR);
      } else {
        this.connection = { sanitizer, link: this.linkTo() };
        sanitizer.connect(this.connection.link);
        this.tell(ble.BIND_SUCCESS);
      }
    });
  }

  /** The phone hangs up, or has gone too far away. */
  disconnect() {
    const wasConnected = this.connection !== undefined;
    this.forget();
    if (wasConnected) {
      this.tell(ble.BLE_DISCONNECTED);
    }
  }

  send(frame: Buffer) {
    if (!this.connection) {
      throw new ServiceError('ERROR_BLE_ERROR', 'No sanitizer is connected');
    }
    handleSanitizerFrame(this.connection.sanitizer, frame, this.connection.link);
  }

  get sanitizer(): Sanitizer | undefined {
    return this.connection?.sanitizer;
  }

  private get near(): Sanitizer[] {
    return sanitizerRegistry(this.world).all.filter(({ isAdvertising }) => isAdvertising);
  }

  private linkTo(): SanitizerLink {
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

  private forget() {
    this.stopScan();
    this.stopApproach();
    const { connection } = this;
    this.connection = undefined;
    connection?.sanitizer.disconnect(connection.link);
  }

  private expectPower() {
    if (this.state !== ble.BLUETOOTH_OPEN_SUCCESS) {
      throw new ServiceError('ERROR_BLE_ERROR', 'Bluetooth is off');
    }
  }

  private tell(state: number) {
    this.world.phone.emit('BleModule', 'onBleConnectState', { state });
  }
}

export const sanitizerRadio = perWorld((world) => new SanitizerRadio(world));
