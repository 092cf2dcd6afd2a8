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

const { DEVICE_WORK_MODE_FANGYI, DEVICE_WORK_MODE_JIANCE, SYSTEM_STATE } = BleConstant;
const { BOOTING, POWER_OFF, POWER_ON, SHUTTING_DOWN } = SYSTEM_STATE;

// Milliseconds
const SWITCH_DELAY_MS = 1500;
const RESTART_DELAY_MS = 2000;
/** In which a phone comes back to a sanitizer that waits for firmware. */
const RECONNECT_TIMEOUT_MS = 10_000;

/** What goes wrong with the phone's commands. */
export interface SanitizerFaults {
  /** The phone hears it, and can't connect to it. */
  readonly refusesConnection?: boolean;
  readonly silent?: boolean;
  /** Milliseconds that it takes for each answer. */
  readonly delay?: number;
  /** Refuses the next one. */
  readonly refuses?: boolean;
  /** With this one the link breaks; 0 is the next. */
  readonly disconnectsAt?: number;
}

/**
 * An air sanitizer, alone or in an accessory through which the cloud reaches it. It takes commands in
 * bytes and answers in bytes over either road, and reads them in its own way, so that it and the app
 * check each other.
 */
export class Sanitizer implements OwnedDevice {
  /** Users' phones have it too. */
  readonly localKey = randomBytes(16);
  /** What the cloud holds of that. */
  savedKeys: SanitizerKeys;
  /** Somebody has it show its code: it tells its key to any phone that asks. */
  isPairing = false;
  hadBond = true;

  readonly air: Air;
  readonly timetable: Timetable;
  mode: number = DEVICE_WORK_MODE_FANGYI;
  power: number = POWER_ON;
  battery = 80;
  isCharging = true;
  /** 1 is on. */
  readonly switches = { screen: 1, baseScreen: 1, lamp: 1, quiet: 0, voice: 0, returns: 0 };
  language = 1;
  /** As they are set and told: the hours of sleep; three disinfections, the cleaning and a switch. */
  sleep: Buffer = Buffer.of(0, 22, 7, 0);
  cleaning: Buffer = Buffer.of(1, 9, 30, 0, 0, 30, 0, 0, 30, 9, 21, 1);
  /** Since it was made: ion generator, whole device, strong mode, and how often it was charged. */
  runRecord: readonly [number, number, number, number] = [3600, 7200, 1800, 12];

  firmware: Version;
  readonly firmwareReceiver = new FirmwareReceiver();
  /** It takes nothing but firmware. */
  isUpgrading = false;
  private isRestarting = false;
  private stopWaiting: () => void = () => undefined;

  /** The phone is near enough for Bluetooth. */
  isInRange = true;
  faults: SanitizerFaults = {};
  readonly queue: DelayedQueue;
  /** Over Bluetooth there is room for one phone. */
  private bluetoothLink: SanitizerLink | undefined;
  /** Through the cloud, by where they wait for answers. */
  readonly cloudLinks = new Map<string, SanitizerLink>();
  private readonly changeListeners: (() => void)[] = [];

  constructor(
    readonly world: World,
    private readonly listed: DeviceRow,
    readonly accessory: Accessory,
  ) {
    const [major = 1, minor = 0, build = 0] = (listed.extData?.firmwareVersion ?? '')
      .split('.')
      .map(Number);
    this.firmware = [major, minor, build];
    this.savedKeys = SanitizerKeys.create(world, this.localKey);
    this.air = new Air(world.clock);
    this.queue = new DelayedQueue(world.clock);
    this.timetable = new Timetable(world.clock, (isOn) => this.switchPower(isOn));
  }

  get serial(): string {
    return this.listed.sn ?? '';
  }

  /** As its radio tells it: 7C:2A:31:00:A0:01. */
  get address(): string {
    return (this.listed.extData?.macAddr?.match(/../g) ?? []).join(':').toUpperCase();
  }

  /** As the cloud lists it. */
  get row(): DeviceRow {
    const { extData } = this.listed;
    const attach = this.accessory.cloudRecord ?? null;
    const firmwareVersion = this.firmware.join('.');
    return { ...this.listed, extData: { ...extData, firmwareVersion, online: !!attach, attach } };
  }

  /** Somebody has taken it into their account. */
  bind(keys: SanitizerKeys) {
    this.savedKeys = keys;
    this.isPairing = false;
    this.hadBond = true;
  }

  cardRow(account: Account): DeviceRow {
    const role = this.savedKeys.roleOf(account);
    return { ...this.row, master: role === locks.DEVICE_ROLE.MASTER };
  }

  // What others have to know

  onChange(follow: () => void) {
    this.changeListeners.push(follow);
  }

  notifyChange() {
    this.air.isCleaned = this.isOn && this.mode !== DEVICE_WORK_MODE_JIANCE;
    for (const follow of this.changeListeners) {
      follow();
    }
  }

  /** Those that may hear how the sanitizer is doing. */
  get authenticatedLinks(): SanitizerLink[] {
    return [
      ...(this.bluetoothLink?.isAuthenticated ? [this.bluetoothLink] : []),
      ...this.cloudLinks.values(),
    ];
  }

  // Its power

  get isOn(): boolean {
    return this.power === POWER_ON;
  }

  switchPower(isOn: boolean) {
    const [now, then] = isOn ? [BOOTING, POWER_ON] : [SHUTTING_DOWN, POWER_OFF];
    if (this.power === now || this.power === then) {
      return;
    }
    this.power = now;
    this.notifyChange();
    this.world.clock.schedule(SWITCH_DELAY_MS, () => {
      // Somebody may have pressed the key again.
      if (this.power === now) {
        this.power = then;
        this.notifyChange();
      }
    });
  }

  restart(isUpgrading: boolean) {
    this.isRestarting = true;
    this.bluetoothLink?.close();
    this.world.clock.schedule(RESTART_DELAY_MS, () => {
      this.isRestarting = false;
      this.isUpgrading = isUpgrading;
      this.waitForPhone();
      this.notifyChange();
    });
  }

  // Bluetooth

  /** A phone that looks around would find it. */
  get isAdvertising(): boolean {
    return this.isInRange && !this.isRestarting && !this.bluetoothLink;
  }

  connect(link: SanitizerLink) {
    this.bluetoothLink = link;
  }

  disconnect(link: SanitizerLink) {
    if (this.bluetoothLink === link) {
      this.bluetoothLink = undefined;
      this.waitForPhone();
    }
  }

  closeConnection() {
    this.bluetoothLink?.close();
  }

  /** For more firmware, but not for ever. */
  private waitForPhone() {
    this.stopWaiting();
    if (!this.isUpgrading) {
      return;
    }
    this.stopWaiting = this.world.clock.schedule(RECONNECT_TIMEOUT_MS, () => {
      if (this.isUpgrading && !this.isRestarting && !this.bluetoothLink) {
        this.restart(false);
      }
    });
  }
}
