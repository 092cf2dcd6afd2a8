import type { BleCharacteristic, BleState, BleTarget, GattService } from '@platform/ble.types';
import { perWorld } from '../world/perWorld';
import type { World } from '../world/World';
import { bluetooth } from './Bluetooth';
import { location } from './location';
import { PhoneError } from './PhoneError';

/** A Bluetooth device to which phones can connect. */
export interface Peripheral {
  readonly id: string;
  readonly name: string;
  readonly isAdvertising: boolean;
  /** Characteristics, by the UUID of their service. */
  readonly services: Readonly<
    Record<string, readonly { uuid: string; isWritable: boolean; isNotifiable: boolean }[]>
  >;
  /** UUID of the characteristic that sends messages to the phone. */
  readonly notifyCharacteristic: string;
  receive(message: Buffer, reply: (message: Buffer) => void): void;
}

const permission = 'android.permission.BLUETOOTH_SCAN';

const SCAN_INTERVAL_MS = 400;
const CONNECT_DELAY_MS = 600;
const MESSAGE_DELAY_MS = 150;

/** The codes are those of the app's Bluetooth library. */
const errors = {
  disconnected: new PhoneError('201', 'The device has disconnected'),
  notFound: new PhoneError('204', 'The device was not found'),
  poweredOff: new PhoneError('102', 'Bluetooth is off'),
};

/** The phone's Bluetooth for the platform's web pages, which connect to new locks through the app. */
export class BleCentral {
  private peripherals: readonly Peripheral[] = [];
  private connected: Peripheral | undefined;
  private subscribed = new Set<string>();
  private cancelScan = () => {};

  constructor(private readonly world: World) {
    world.phone.onAppStart(() => this.reset());
    bluetooth(world).onSwitched((on) => {
      if (!on) {
        this.cancelScan();
        this.dropConnection();
      }
      this.emit('state', this.state);
    });
  }

  add(peripheral: Peripheral) {
    this.peripherals = [...this.peripherals, peripheral];
  }

  get connectedPeripheral(): Peripheral | undefined {
    return this.connected;
  }

  get state(): BleState {
    const { isSupported, on } = bluetooth(this.world);
    if (!isSupported) {
      return 'Unsupported';
    }
    if (this.world.phone.refusedPermissions.has(permission)) {
      return 'Unauthorized';
    }
    return on ? 'PoweredOn' : 'PoweredOff';
  }

  startScan(allowsDuplicates: boolean) {
    this.requirePower();
    this.cancelScan();
    if (!this.isScanPossible()) {
      this.emit('scanFailed', { errorCode: 601, message: 'Location services are disabled' });
      return;
    }
    const reported = new Set<Peripheral>();
    const scan = () => {
      for (const peripheral of this.peripherals.filter(({ isAdvertising }) => isAdvertising)) {
        if (allowsDuplicates || !reported.has(peripheral)) {
          reported.add(peripheral);
          const { id, name, services } = peripheral;
          const serviceUUIDs = Object.keys(services);
          const advertisement = {
            id,
            name,
            localName: name,
            rssi: -48,
            serviceData: null,
            serviceUUIDs,
          };
          this.emit('found', advertisement);
        }
      }
      this.cancelScan = this.world.clock.schedule(SCAN_INTERVAL_MS, scan);
    };
    this.cancelScan = this.world.clock.schedule(SCAN_INTERVAL_MS, scan);
  }

  /** Before Android 12, scans only work while location services are on. */
  private isScanPossible() {
    const { os, apiLevel } = this.world.phone.properties;
    return os === 'ios' || apiLevel > 30 || location(this.world).on;
  }

  stopScan() {
    this.cancelScan();
  }

  async connect(id: string) {
    this.requirePower();
    await this.wait(CONNECT_DELAY_MS);
    const peripheral = this.peripherals.find((one) => one.id === id && one.isAdvertising);
    if (!peripheral) {
      throw errors.notFound;
    }
    this.connected = peripheral;
    this.logEvent(`The phone is connected to ${peripheral.name}`);
  }

  dropConnection() {
    const { connected } = this;
    this.reset();
    if (connected) {
      this.logEvent(`The phone is disconnected from ${connected.name}`);
      this.emit('disconnected', connected.id);
    }
  }

  disconnect(id: string) {
    if (this.connected?.id === id) {
      this.dropConnection();
    }
  }

  servicesOf(id: string): GattService[] {
    return Object.keys(this.requireConnected(id).services).map((uuid) => ({
      uuid,
      isPrimary: true,
    }));
  }

  characteristicsOf(id: string, service: string): BleCharacteristic[] {
    return (this.requireConnected(id).services[service] ?? []).map(
      ({ uuid, isWritable, isNotifiable }) => ({
        uuid,
        isReadable: false,
        isWritableWithResponse: isWritable,
        isWritableWithoutResponse: isWritable,
        isNotifiable,
        isIndicatable: false,
      }),
    );
  }

  async write({ deviceId, service }: BleTarget, value: string) {
    const peripheral = this.requireConnected(deviceId);
    await this.wait(MESSAGE_DELAY_MS);
    // The connection can break while the phone is sending.
    this.requireConnected(deviceId).receive(Buffer.from(value, 'base64'), async (message) => {
      await this.wait(MESSAGE_DELAY_MS);
      const characteristic = peripheral.notifyCharacteristic;
      if (this.connected === peripheral && this.subscribed.has(characteristic)) {
        const target = { deviceId, service, characteristic };
        this.emit('value', { ...target, value: message.toString('base64') });
      }
    });
  }

  setNotificationsEnabled({ deviceId, characteristic }: BleTarget, isEnabled: boolean) {
    if (isEnabled) {
      this.requireConnected(deviceId);
      this.subscribed.add(characteristic);
    } else {
      this.subscribed.delete(characteristic);
    }
  }

  private requireConnected(id: string): Peripheral {
    if (this.connected?.id !== id) {
      throw errors.disconnected;
    }
    return this.connected;
  }

  private reset() {
    this.cancelScan();
    this.connected = undefined;
    this.subscribed.clear();
  }

  private requirePower() {
    if (this.state !== 'PoweredOn') {
      throw errors.poweredOff;
    }
  }

  private wait = (ms: number) =>
    new Promise<void>((resolve) => this.world.clock.schedule(ms, resolve));

  private logEvent(title: string) {
    this.world.events.add({ kind: 'world', title });
  }

  private emit(event: string, payload: unknown) {
    this.world.phone.emit('BleCentral', event, payload);
  }
}

export const bleCentral = perWorld((world) => new BleCentral(world));
