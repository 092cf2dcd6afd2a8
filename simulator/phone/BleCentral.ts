import type { BleCharacteristic, BleState, BleTarget, GattService } from '@platform/ble.types';
import { perWorld } from '../world/perWorld';
import type { World } from '../world/World';
import { bluetooth } from './Bluetooth';
import { location } from './location';
import { PhoneError } from './PhoneError';

/** A device that phones find and connect to. */
export interface Peripheral {
  readonly id: string;
  readonly name: string;
  readonly isAdvertising: boolean;
  /** By their ids. */
  readonly services: Readonly<
    Record<string, readonly { uuid: string; isWritable: boolean; isNotifiable: boolean }[]>
  >;
  /** The characteristic by which it says something. */
  readonly notifyCharacteristic: string;
  receive(message: Buffer, say: (message: Buffer) => void): void;
}

const permission = 'android.permission.BLUETOOTH_SCAN';

/** How long it takes to hear of a device, to reach it, and to get an answer. */
const SCAN_INTERVAL_MS = 400;
const CONNECT_DELAY_MS = 600;
const ANSWER_DELAY_MS = 150;

const failures = {
  disconnected: new PhoneError('201', 'The device has disconnected'),
  notFound: new PhoneError('204', 'The device was not found'),
  poweredOff: new PhoneError('102', 'Bluetooth is off'),
};

/** The phone's Bluetooth towards devices that speak with web pages. */
export class BleCentral {
  private peripherals: readonly Peripheral[] = [];
  private connected: Peripheral | undefined;
  private subscribed = new Set<string>();
  private stopSearch = () => {};

  constructor(private readonly world: World) {
    world.phone.onAppStart(() => this.forget());
    bluetooth(world).onSwitched((on) => {
      if (!on) {
        this.stopSearch();
        this.dropConnection();
      }
      this.tell('state', this.state);
    });
  }

  add(peripheral: Peripheral) {
    this.peripherals = [...this.peripherals, peripheral];
  }

  get peripheral(): Peripheral | undefined {
    return this.connected;
  }

  get state(): BleState {
    const { exists, on } = bluetooth(this.world);
    if (!exists) {
      return 'Unsupported';
    }
    if (this.world.phone.refusedPermissions.has(permission)) {
      return 'Unauthorized';
    }
    return on ? 'PoweredOn' : 'PoweredOff';
  }

  startScan(duplicates: boolean) {
    this.expectPower();
    this.stopSearch();
    if (!this.mayFind()) {
      this.tell('scanFailed', { errorCode: 601, message: 'Location services are disabled' });
      return;
    }
    const told = new Set<Peripheral>();
    const look = () => {
      for (const peripheral of this.peripherals.filter(({ isAdvertising }) => isAdvertising)) {
        if (duplicates || !told.has(peripheral)) {
          told.add(peripheral);
          const { id, name, services } = peripheral;
          const serviceUUIDs = Object.keys(services);
          const known = { id, name, localName: name, rssi: -48, serviceData: null, serviceUUIDs };
          this.tell('found', known);
        }
      }
      this.stopSearch = this.world.clock.schedule(SCAN_INTERVAL_MS, look);
    };
    this.stopSearch = this.world.clock.schedule(SCAN_INTERVAL_MS, look);
  }

  /** Before Android 12 a search could tell where the phone is. */
  private mayFind() {
    const { os, apiLevel } = this.world.phone.facts;
    return os === 'ios' || apiLevel > 30 || location(this.world).on;
  }

  endSearch() {
    this.stopSearch();
  }

  async connect(id: string) {
    this.expectPower();
    await this.pause(CONNECT_DELAY_MS);
    const peripheral = this.peripherals.find((one) => one.id === id && one.isAdvertising);
    if (!peripheral) {
      throw failures.notFound;
    }
    this.connected = peripheral;
    this.say(`The phone is connected with ${peripheral.name}`);
  }

  /** From either side, or because they are too far apart. */
  dropConnection() {
    const { connected } = this;
    this.forget();
    if (connected) {
      this.say(`The phone has lost ${connected.name}`);
      this.tell('disconnected', connected.id);
    }
  }

  disconnect(id: string) {
    if (this.connected?.id === id) {
      this.dropConnection();
    }
  }

  servicesOf(id: string): GattService[] {
    return Object.keys(this.linked(id).services).map((uuid) => ({ uuid, isPrimary: true }));
  }

  characteristicsOf(id: string, service: string): BleCharacteristic[] {
    return (this.linked(id).services[service] ?? []).map(({ uuid, isWritable, isNotifiable }) => ({
      uuid,
      isReadable: false,
      isWritableWithResponse: isWritable,
      isWritableWithoutResponse: isWritable,
      isNotifiable,
      isIndicatable: false,
    }));
  }

  async write({ deviceId, service }: BleTarget, value: string) {
    const peripheral = this.linked(deviceId);
    await this.pause(ANSWER_DELAY_MS);
    this.linked(deviceId).receive(Buffer.from(value, 'base64'), async (message) => {
      await this.pause(ANSWER_DELAY_MS);
      const characteristic = peripheral.notifyCharacteristic;
      if (this.connected === peripheral && this.subscribed.has(characteristic)) {
        const target = { deviceId, service, characteristic };
        this.tell('value', { ...target, value: message.toString('base64') });
      }
    });
  }

  notify({ deviceId, characteristic }: BleTarget, isWanted: boolean) {
    if (isWanted) {
      this.linked(deviceId);
      this.subscribed.add(characteristic);
    } else {
      this.subscribed.delete(characteristic);
    }
  }

  private linked(id: string): Peripheral {
    if (this.connected?.id !== id) {
      throw failures.disconnected;
    }
    return this.connected;
  }

  private forget() {
    this.stopSearch();
    this.connected = undefined;
    this.subscribed.clear();
  }

  private expectPower() {
    if (this.state !== 'PoweredOn') {
      throw failures.poweredOff;
    }
  }

  private pause = (ms: number) => new Promise<void>((go) => this.world.clock.schedule(ms, go));

  private say(title: string) {
    this.world.events.add({ kind: 'world', title });
  }

  private tell(event: string, payload: unknown) {
    this.world.phone.emit('BleCentral', event, payload);
  }
}

export const bleCentral = perWorld((world) => new BleCentral(world));
