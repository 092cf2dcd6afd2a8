import { randomBytes } from 'node:crypto';
import type { UnlockRecord } from '@orsel/cloud/api/responses/locks';
import type { OwnedDevice } from '../../cloud/accounts/Account';
import { lockRow } from '../../sample/devices';
import { lockModels } from '../../sample/lockModels';
import { unlockRecords } from '../../sample/unlockRecords';
import type { WifiNetwork } from '../../wifi/Wifi';
import { pace } from '../../world/Pace';
import type { World } from '../../world/World';
import { DelayedQueue } from '../DelayedQueue';
import { concatFields } from './fields';
import type { LockFaults } from './LockFaults';
import type { LockLink } from './LockLink';
import { LockLog } from './LockLog';
import {
  createLockKey,
  createLockUser,
  type LockKey,
  type LockUser,
  newKeyId,
} from './usersAndKeys';

export interface LockOptions {
  /** One of `lockModels`. */
  readonly model?: string;
  /** 16 hex digits. */
  readonly serial?: string;
  /** Factory-new: no management password, keys or records. */
  readonly isNew?: boolean;
  /** The phone is already a key of the lock. */
  readonly knowsPhone?: boolean;
}

/** The part of the `Hotspot` class that is used here. Importing the class would create an import cycle. */
interface Hotspot {
  matchChannel(network?: WifiNetwork, joinDurationMs?: number): boolean;
}

export const factorySettings = () => ({
  sound: true,
  // Connection to the home network, which `remote` and `upload` need.
  wifi: true,
  remote: true,
  // An alarm if the door isn't fully closed.
  closeCheck: false,
  upload: true,
  // An alarm if somebody pries at the lock.
  antiPry: false,
});

type Version = readonly [major: number, minor: number, build: number];

const RECONNECT_TIMEOUT_MS = 120_000;

/** The process of adding a key. */
export interface KeyEnrolment {
  readonly id: number;
  /** Handles the phone's answer to the latest request of the lock. */
  next(answer: Buffer): void;
}

/**
 * A lock with a keypad. Phones near it send commands over Bluetooth or the lock's hotspot. Messages are encoded
 * and decoded without the app's code, so that tests find errors on either side.
 */
export class Lock implements OwnedDevice {
  readonly model: string;
  readonly serial: string;
  /** Code of the hardware structure, from `lockModels`. */
  readonly structure: string;

  adminPassword: string | undefined;
  users: readonly LockUser[] = [createLockUser(0, 'User')];
  keys: readonly LockKey[] = [];
  readonly log: LockLog;
  /** The cloud's records of door openings, newest first. */
  unlocks: readonly UnlockRecord[] = [];
  /** Undefined until the door is opened for the first time. */
  isOpen: boolean | undefined;

  battery = 82;
  /** `zone` is in hours east of UTC. `offset` is the error of the clock in milliseconds. */
  time = { zone: 8, offset: 0 };
  settings = factorySettings();
  volume = 2;
  /** One bit for each enabled method. From the lowest: password, finger, card, phone, backup phone. */
  unlockModes = 0b01111;
  firmware: Version = [1, 26, 4210];
  newFirmware: Version | undefined;

  /** The home network that the lock has joined. */
  network: WifiNetwork | undefined;
  /**
   * Result of the last attempt to join a network: 0 joined, 1 in progress, 100 not found, 101 wrong password.
   */
  networkResult = 0;
  hasScannedNetworks = false;
  /** Only for models that phones manage over Wi-Fi. */
  hotspot: Hotspot | undefined;

  faults: LockFaults = {};
  /** True after the phone has sent the correct management password. */
  isVerified = false;
  /** Until this time, the phone can reconnect to the hotspot without the management password. */
  private reconnectUntil = 0;
  /** Certificate ID of the connected phone. Empty until the phone has sent its ID. */
  phoneKeyId = '';
  enrolment: KeyEnrolment | undefined;
  private link: LockLink | undefined;
  /** True for `knowsPhone`, until the phone connects for the first time and its ID is known. */
  private shouldAddPhone: boolean;
  private readonly queue: DelayedQueue;

  constructor(
    readonly world: World,
    { model = 'F8C', serial, isNew = false, knowsPhone = false }: LockOptions = {},
  ) {
    const modelInfo = lockModels.find((one) => one.model === model);
    if (!modelInfo) {
      throw new Error(`No lock model "${model}"`);
    }
    this.model = model;
    this.structure = modelInfo.structure;
    const random = randomBytes(8).toString('hex').toUpperCase();
    this.serial = serial ?? (modelInfo.serialPrefix + random).slice(0, 16);
    this.log = new LockLog(world.clock, (id) => this.findUser(id)?.name);
    this.shouldAddPhone = knowsPhone;
    this.queue = new DelayedQueue(world.clock);
    if (!isNew) {
      this.setUpAsUsed();
    }
  }

  private setUpAsUsed() {
    this.adminPassword = '135790';
    this.unlocks = unlockRecords(this.world.clock.now());
    this.network = this.world.wifi.joined;
    const finger = createLockKey(newKeyId('finger'), 'Thumb', 1);
    this.users = [...this.users, createLockUser(1, 'Robin', '246810'), createLockUser(2, '小美')];
    this.keys = [finger, createLockKey(newKeyId('fob'), 'Key ring', 1)];
    for (let hours = 50; hours > 0; hours -= 2) {
      this.log.add('FINGER_UNLOCK_EVENT', 1, finger, hours);
    }
  }

  /** The app calls a new major version an upgrade, and any other new version an update. */
  get isUpgradeReady(): boolean {
    return this.newFirmware !== undefined && this.newFirmware[0] > this.firmware[0];
  }

  get isConnected(): boolean {
    return this.link !== undefined;
  }

  /** Only links over Bluetooth contain the phone's ID. */
  get isOverBluetooth(): boolean {
    return this.link?.phoneKeyId !== undefined;
  }

  connect(link: LockLink) {
    const previousLink = this.link;
    if (previousLink) {
      this.clearLink();
      previousLink.close();
    }
    this.link = link;
    this.isVerified = !link.phoneKeyId && this.world.clock.now() < this.reconnectUntil;
    this.enrolment = undefined;
    this.phoneKeyId = '';
    this.hasScannedNetworks = false;
    this.addWorldEvent('is connected to the phone');
    if (link.phoneKeyId) {
      this.identifyPhone(link.phoneKeyId);
    }
  }

  identifyPhone(id: string) {
    this.phoneKeyId = id;
    if (!this.shouldAddPhone) {
      return;
    }
    this.shouldAddPhone = false;
    this.keys = [...this.keys, createLockKey(id, '手机', 1)];
  }

  /** Called when the phone has disconnected. */
  disconnect(link: LockLink) {
    if (this.link !== link) {
      return;
    }
    this.clearLink();
    this.addWorldEvent('is disconnected from the phone');
  }

  /** Disconnects the phone. `broken` simulates a connection error. */
  closeConnection(broken = false) {
    const { link } = this;
    if (!link) {
      return;
    }
    this.clearLink();
    link.close(broken);
    this.addWorldEvent('is disconnected from the phone');
  }

  private clearLink() {
    this.link = undefined;
    this.reconnectUntil = this.isVerified ? this.world.clock.now() + RECONNECT_TIMEOUT_MS : 0;
  }

  private addWorldEvent(description: string) {
    this.world.events.add({ kind: 'world', title: `The ${this.model} lock ${description}` });
  }

  send(command: number, ...fields: (number | Uint8Array)[]) {
    if (command !== this.faults.lostAnswer) {
      this.link?.send(command, concatFields(...fields));
    }
  }

  /** Runs `work` after `delay` milliseconds if the phone is still connected. */
  runLater(delay: number, work: () => void) {
    this.world.clock.schedule(delay, this.whileConnected(work));
  }

  /** Runs `work` after all earlier commands of the phone. */
  enqueue(work: () => void) {
    this.queue.enqueue(pace(this.world).timeFor('device'), this.whileConnected(work));
  }

  /** Returns a function that runs `work` only if the current connection still exists. */
  whileConnected(work: () => void) {
    const { link } = this;
    return () => {
      if (this.link === link) {
        work();
      }
    };
  }

  findUser(id: number): LockUser | undefined {
    return this.users.find((one) => one.id === id);
  }

  cardRow() {
    const nickname = `${this.model} ${this.serial.slice(-4)}`;
    const state = {
      online: true,
      door: 1,
      batteryValue: this.battery,
      firmwareVersion: this.firmware.join('.'),
      fwReadyVersion: this.newFirmware?.join('.'),
    };
    return { ...lockRow({ model: this.model, nickname, state }), sn: this.serial, bindTime: 0 };
  }
}
