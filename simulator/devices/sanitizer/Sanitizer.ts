import { randomBytes } from 'node:crypto';
import type { DeviceRow } from '@orsel/devices/DeviceRow';
import { locks } from '@orsel/foundation/constants/locks';
import { BleConstant } from '@orsel/sanitizer/logic/BleConstant';
import type { Account, OwnedDevice } from '../../cloud/accounts/Account';
import { SanitizerKeys } from '../../cloud/SanitizerKeys';
import type { World } from '../../world/World';
import { Turns } from '../DelayedQueue';
import type { Accessory } from './Accessory';
import { Air } from './Air';
import { FirmwareIntake } from './FirmwareReceiver';
import type { Version } from './firmwarePackage';
import type { SanitizerLink } from './SanitizerLink';
import { Timetable } from './Timetable';

const { DEVICE_WORK_MODE_FANGYI, DEVICE_WORK_MODE_JIANCE, SYSTEM_STATE } = BleConstant;
const { BOOTING, POWER_OFF, POWER_ON, SHUTTING_DOWN } = SYSTEM_STATE;

// Milliseconds
const TO_SWITCH = 1500;
const TO_RESTART = 2000;
/** In which a phone comes back to a sanitizer that waits for firmware. */
const TO_RETURN = 10_000;

/** What goes wrong with the phone's commands. */
export interface SanitizerTricks {
  /** The phone hears it, and can't connect to it. */
  readonly takesNoLink?: boolean;
  readonly silent?: boolean;
  /** Milliseconds that it takes for each answer. */
  readonly delay?: number;
  /** Refuses the next one. */
  readonly refuses?: boolean;
  /** With this one the link breaks; 0 is the next. */
  readonly breaksAt?: number;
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
  readonly intake = new FirmwareIntake();
  /** It takes nothing but firmware. */
  isUpgrading = false;
  private isRestarting = false;
  private stopWaiting: () => void = () => undefined;

  /** The phone is near enough for Bluetooth. */
  isNear = true;
  tricks: SanitizerTricks = {};
  readonly turns: Turns;
  /** Over Bluetooth there is room for one phone. */
  private nearPhone: SanitizerLink | undefined;
  /** Through the cloud, by where they wait for answers. */
  readonly farPhones = new Map<string, SanitizerLink>();
  private readonly followers: (() => void)[] = [];

  constructor(
    readonly world: World,
    private readonly listed: DeviceRow,
    readonly accessory: Accessory,
  ) {
    const [major = 1, minor = 0, build = 0] = (listed.extData?.firmwareVersion ?? '')
      .split('.')
      .map(Number);
    this.firmware = [major, minor, build];
    this.savedKeys = SanitizerKeys.made(world, this.localKey);
    this.air = new Air(world.clock);
    this.turns = new Turns(world.clock);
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
    const attach = this.accessory.listed ?? null;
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

  whenChanged(follow: () => void) {
    this.followers.push(follow);
  }

  changed() {
    this.air.isCleaned = this.isOn && this.mode !== DEVICE_WORK_MODE_JIANCE;
    for (const follow of this.followers) {
      follow();
    }
  }

  /** Those that may hear how the sanitizer is doing. */
  get phones(): SanitizerLink[] {
    return [...(this.nearPhone?.isProven ? [this.nearPhone] : []), ...this.farPhones.values()];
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
    this.changed();
    this.world.clock.after(TO_SWITCH, () => {
      // Somebody may have pressed the key again.
      if (this.power === now) {
        this.power = then;
        this.changed();
      }
    });
  }

  restart(isUpgrading: boolean) {
    this.isRestarting = true;
    this.nearPhone?.close();
    this.world.clock.after(TO_RESTART, () => {
      this.isRestarting = false;
      this.isUpgrading = isUpgrading;
      this.waitForPhone();
      this.changed();
    });
  }

  // Bluetooth

  /** A phone that looks around would find it. */
  get isInTheAir(): boolean {
    return this.isNear && !this.isRestarting && !this.nearPhone;
  }

  meet(link: SanitizerLink) {
    this.nearPhone = link;
  }

  part(link: SanitizerLink) {
    if (this.nearPhone === link) {
      this.nearPhone = undefined;
      this.waitForPhone();
    }
  }

  hangUp() {
    this.nearPhone?.close();
  }

  /** For more firmware, but not for ever. */
  private waitForPhone() {
    this.stopWaiting();
    if (!this.isUpgrading) {
      return;
    }
    this.stopWaiting = this.world.clock.after(TO_RETURN, () => {
      if (this.isUpgrading && !this.isRestarting && !this.nearPhone) {
        this.restart(false);
      }
    });
  }
}
