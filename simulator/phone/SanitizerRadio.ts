import { BleConstant as ble } from '@orsel/sanitizer/logic/BleConstant';
import { hear } from '../devices/sanitizer/handleSanitizerFrame';
import type { Sanitizer } from '../devices/sanitizer/Sanitizer';
import type { SanitizerLink } from '../devices/sanitizer/SanitizerLink';
import { sanitizersAround } from '../devices/sanitizer/SanitizerRegistry';
import { Refusal } from '../ServiceError';
import { perWorld } from '../world/perWorld';
import type { World } from '../world/World';
import { bluetooth } from './Bluetooth';

const permission = 'android.permission.BLUETOOTH_SCAN';

/** How long it takes to hear of a sanitizer, and to reach it. */
const SEARCH = 300;
const APPROACH = 100;

/** What sanitizers send along when they make themselves known. */
const manufacturerData = ({ isPairing }: Sanitizer) => [1, isPairing ? 1 : 0];

/** The phone's Bluetooth towards sanitizers: here the phone looks for them, and connects. */
class SanitizerRadio {
  private connection: { sanitizer: Sanitizer; link: SanitizerLink } | undefined;
  stopSearch = () => {};
  private stopApproach = () => {};

  constructor(private readonly world: World) {
    world.phone.whenAppStarts(() => this.forget());
    bluetooth(world).whenSwitched((on) => {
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
  search(address: string | undefined, timeout: number) {
    this.expectPower();
    this.stopSearch();
    const { clock, phone } = this.world;
    const end = clock.now() + timeout;
    const look = () => {
      for (const sanitizer of this.near) {
        const { address: mac } = sanitizer;
        if (!address || mac === address) {
          const device = { mac, manufacturerData: manufacturerData(sanitizer) };
          phone.tell('BleModule', 'onDiscoverDevice', device);
        }
      }
      if (clock.now() < end) {
        this.stopSearch = clock.after(SEARCH, look);
      }
    };
    this.stopSearch = clock.after(SEARCH, look);
  }

  connect(address: string) {
    this.expectPower();
    this.forget();
    this.stopApproach = this.world.clock.after(APPROACH, () => {
      const sanitizer = this.near.find((one) => one.address === address);
      if (!sanitizer) {
        this.tell(ble.NOT_FOUND_DEVICE);
      } else if (sanitizer.tricks.takesNoLink) {
        this.tell(ble.BLE_CONNECT_ERROR);
      } else {
        this.connection = { sanitizer, link: this.linkTo() };
        sanitizer.meet(this.connection.link);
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
      throw new Refusal('ERROR_BLE_ERROR', 'No sanitizer is connected');
    }
    hear(this.connection.sanitizer, frame, this.connection.link);
  }

  get sanitizer(): Sanitizer | undefined {
    return this.connection?.sanitizer;
  }

  private get near(): Sanitizer[] {
    return sanitizersAround(this.world).all.filter(({ isInTheAir }) => isInTheAir);
  }

  private linkTo(): SanitizerLink {
    const link: SanitizerLink = {
      isProven: false,
      send: (frame) => {
        if (this.connection?.link === link) {
          this.world.phone.tell('BleModule', 'onReceiveData', { value: [...frame] });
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
    this.stopSearch();
    this.stopApproach();
    const { connection } = this;
    this.connection = undefined;
    connection?.sanitizer.part(connection.link);
  }

  private expectPower() {
    if (this.state !== ble.BLUETOOTH_OPEN_SUCCESS) {
      throw new Refusal('ERROR_BLE_ERROR', 'Bluetooth is off');
    }
  }

  private tell(state: number) {
    this.world.phone.tell('BleModule', 'onBleConnectState', { state });
  }
}

export const sanitizerRadio = perWorld((world) => new SanitizerRadio(world));
