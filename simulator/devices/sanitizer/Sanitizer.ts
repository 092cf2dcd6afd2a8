import { randomBytes } from 'node:crypto';
import type { DeviceRow } from '@orsel/devices/DeviceRow';
import { locks } from '@orsel/foundation/constants/locks';
import { BleConstant } from '@orsel/sanitizer/logic/BleConstant';
import type { Account, OwnedDevice } from '../../cloud/accounts/Account';
import { SanitizerKeys } from '../../cloud/SanitizerKeys';
import type { World } from '../../world/World';
import { DelayedQueue } from '../DelayedQueue';
import type { Accessory } from './Accessory';
import { Air } from './Air';
import { FirmwareReceiver } from './FirmwareReceiver';
import type { Version } from './firmwarePackage';
import type { SanitizerLink } from './SanitizerLink';
import { Timetable } from './Timetable';

// FANGYI: disinfection and purification. JIANCE: only measures the air.
const { DEVICE_WORK_MODE_FANGYI, DEVICE_WORK_MODE_JIANCE, SYSTEM_STATE } = BleConstant;
const { BOOTING, POWER_OFF, POWER_ON, SHUTTING_DOWN } = SYSTEM_STATE;

const SWITCH_DELAY_MS = 1500;
const RESTART_DURATION_MS = 2000;
/** How long the sanitizer stays in upgrade mode without a phone. */
const RECONNECT_TIMEOUT_MS = 10_000;

/** Faults for tests and for the simulator page. */
export interface SanitizerFaults {
  /** Phones find the sanitizer, but can't connect to it. */
  readonly refusesConnection?: boolean;
  /** Ignores all commands. */
  readonly silent?: boolean;
  /** Milliseconds before each answer. */
  readonly delay?: number;
  readonly refusesNextCommand?: boolean;
  /** Number of commands to answer before the connection drops. */
  readonly commandsUntilDisconnect?: number;
}

/**
 * An air sanitizer. Phones send commands over Bluetooth, or through the cloud if its accessory is online.
 * Messages are encoded and decoded without the app's code, so that tests find errors on either side.
 */
export class Sanitizer implements OwnedDevice {
  /**
   * The users' phones have the same key. With this key, phones authenticate over Bluetooth and encrypt the
   * commands that they send through the cloud.
   */
  readonly localKey = randomBytes(16);
  /** The cloud's encrypted copy of `localKey`, and the users' licences to decrypt it. */
  savedKeys: SanitizerKeys;
  /** In pairing mode, the sanitizer sends `localKey` to any phone that requests the key. */
  isPairing = false;
  /** True if the sanitizer has ever been bound to an account. */
  hadBond = true;

  readonly air: Air;
  readonly timetable: Timetable;
  mode: number = DEVICE_WORK_MODE_FANGYI;
  power: number = POWER_ON;
  battery = 80;
  isCharging = true;
  /** 1 is on, 0 is off. */
  readonly switches = { screen: 1, baseScreen: 1, lamp: 1, quiet: 0, voice: 0, autoPowerOn: 0 };
  language = 1;
  /** Sleep mode: on or off, start hour, end hour, and whether the screen stays on. */
  sleep: Buffer = Buffer.of(0, 22, 7, 0);
  /**
   * Automatic disinfection and cleaning. The three disinfections come first, each with on or off, start hour
   * and duration in minutes. The start and end hour of the cleaning follow, then the switch for all
   * disinfections.
   */
  disinfectionAndCleaning: Buffer = Buffer.of(1, 9, 30, 0, 0, 30, 0, 0, 30, 9, 21, 1);
  /**
   * Totals since manufacture, which the app uploads: ion generator time, operating time, strong mode time,
   * charge count.
   */
  runRecord: readonly [number, number, number, number] = [3600, 7200, 1800, 12];

  firmware: Version;
  readonly firmwareReceiver = new FirmwareReceiver();
  /** True in upgrade mode. The sanitizer then only accepts firmware commands. */
  isUpgrading = false;
  private isRestarting = false;
  private cancelReconnectTimeout: () => void = () => undefined;

  /** True while the phone is in Bluetooth range. */
  isInRange = true;
  faults: SanitizerFaults = {};
  readonly queue: DelayedQueue;
  /** Only one phone at a time can connect over Bluetooth. */
  private bluetoothLink: SanitizerLink | undefined;
  /** Phones connected through the cloud, by MQTT topic. */
  readonly cloudLinks = new Map<string, SanitizerLink>();
  private readonly changeListeners: (() => void)[] = [];

  constructor(
    readonly world: World,
    private readonly initialRow: DeviceRow,
    readonly accessory: Accessory,
  ) {
    const [major = 1, minor = 0, build = 0] = (initialRow.extData?.firmwareVersion ?? '')
      .split('.')
      .map(Number);
    this.firmware = [major, minor, build];
    this.savedKeys = SanitizerKeys.create(world, this.localKey);
    this.air = new Air(world.clock);
    this.queue = new DelayedQueue(world.clock);
    this.timetable = new Timetable(world.clock, (isOn) => this.switchPower(isOn));
  }

  get serial(): string {
    return this.initialRow.sn ?? '';
  }

  /** Bluetooth address, such as 7C:2A:31:00:A0:01. */
  get address(): string {
    return (this.initialRow.extData?.macAddr?.match(/../g) ?? []).join(':').toUpperCase();
  }

  /** The sanitizer in the cloud's device list. */
  get row(): DeviceRow {
    const { extData } = this.initialRow;
    // The accessory, which connects the sanitizer to the cloud.
    const attach = this.accessory.cloudRecord ?? null;
    const firmwareVersion = this.firmware.join('.');
    return {
      ...this.initialRow,
      extData: { ...extData, firmwareVersion, online: !!attach, attach },
    };
  }

  bind(keys: SanitizerKeys) {
    this.savedKeys = keys;
    this.isPairing = false;
    this.hadBond = true;
  }

  cardRow(account: Account): DeviceRow {
    const role = this.savedKeys.roleOf(account);
    return { ...this.row, master: role === locks.DEVICE_ROLE.MASTER };
  }

  // Status changes

  onChange(listener: () => void) {
    this.changeListeners.push(listener);
  }

  notifyChange() {
    this.air.isBeingCleaned = this.isOn && this.mode !== DEVICE_WORK_MODE_JIANCE;
    for (const listener of this.changeListeners) {
      listener();
    }
  }

  get authenticatedLinks(): SanitizerLink[] {
    return [
      ...(this.bluetoothLink?.isAuthenticated ? [this.bluetoothLink] : []),
      ...this.cloudLinks.values(),
    ];
  }

  // Power

  get isOn(): boolean {
    return this.power === POWER_ON;
  }

  switchPower(isOn: boolean) {
    const [transition, target] = isOn ? [BOOTING, POWER_ON] : [SHUTTING_DOWN, POWER_OFF];
    if (this.power === transition || this.power === target) {
      return;
    }
    this.power = transition;
    this.notifyChange();
    this.world.clock.schedule(SWITCH_DELAY_MS, () => {
      // The user may have switched the sanitizer again during the delay.
      if (this.power === transition) {
        this.power = target;
        this.notifyChange();
      }
    });
  }

  restart(isUpgrading: boolean) {
    this.isRestarting = true;
    this.bluetoothLink?.close();
    this.world.clock.schedule(RESTART_DURATION_MS, () => {
      this.isRestarting = false;
      this.isUpgrading = isUpgrading;
      this.startReconnectTimeout();
      this.notifyChange();
    });
  }

  // Bluetooth

  get isAdvertising(): boolean {
    return this.isInRange && !this.isRestarting && !this.bluetoothLink;
  }

  connect(link: SanitizerLink) {
    this.bluetoothLink = link;
  }

  disconnect(link: SanitizerLink) {
    if (this.bluetoothLink === link) {
      this.bluetoothLink = undefined;
      this.startReconnectTimeout();
    }
  }

  closeConnection() {
    this.bluetoothLink?.close();
  }

  /** Leaves upgrade mode if no phone connects in time. */
  private startReconnectTimeout() {
    this.cancelReconnectTimeout();
    if (!this.isUpgrading) {
      return;
    }
    this.cancelReconnectTimeout = this.world.clock.schedule(RECONNECT_TIMEOUT_MS, () => {
      if (this.isUpgrading && !this.isRestarting && !this.bluetoothLink) {
        this.restart(false);
      }
    });
  }
}
