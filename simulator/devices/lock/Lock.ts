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
import { createLockKey, createLockUser, type LockKey, type LockUser } from './usersAndKeys';

export interface LockOptions {
  /** As the catalogue writes it. */
  readonly model?: string;
  /** 16 hex digits. */
  readonly serial?: string;
  /** Fresh from the shop: no management password, no users. */
  readonly isNew?: boolean;
  /** The phone was made a key of it long ago. */
  readonly knowsPhone?: boolean;
}

interface Hotspot {
  matchChannel(network?: WifiNetwork, joining?: number): boolean;
}

export const factorySettings = () => ({
  sound: true,
  wifi: true,
  remote: true,
  closeCheck: false,
  upload: true,
  antiPry: false,
});

type Version = readonly [major: number, minor: number, build: number];

const RECONNECT_TIMEOUT_MS = 120_000;

/** Adding a key. */
export interface KeyEnrolment {
  readonly id: number;
  /** The phone has answered. */
  next(answer: Buffer): void;
}

/**
 * A lock with a keypad, as the phone meets it at the door. It takes commands in bytes and answers in
 * bytes, over Bluetooth or on its own hotspot, and reads them in its own way, so that lock and app
 * check each other.
 */
export class Lock implements OwnedDevice {
  readonly model: string;
  readonly serial: string;
  readonly structure: string;

  adminPassword: string | undefined;
  users: readonly LockUser[] = [createLockUser(0, 'User')];
  keys: readonly LockKey[] = [];
  readonly log: LockLog;
  /** What its cloud has of that: how the door was opened, newest first. */
  unlocks: readonly UnlockRecord[] = [];
  /** Nobody knows until it is used. */
  isOpen: boolean | undefined;

  battery = 82;
  /** Hours east of UTC, and by how much the clock is wrong. */
  time = { zone: 8, offset: 0 };
  settings = factorySettings();
  volume = 2;
  /** Password, finger, card, phone and backup phone, a bit each. */
  unlockModes = 0b01111;
  firmware: Version = [1, 26, 4210];
  newFirmware: Version | undefined;

  /** The home network that the lock uses. */
  network: WifiNetwork | undefined;
  /** How joining it went: 0 is good, 1 still under way, 100 not found, 101 refused. */
  networkResult = 0;
  /** For networks, since the phone came. */
  hasScannedNetworks = false;
  /** Its own network, for the models that are managed on it. */
  hotspot: Hotspot | undefined;

  faults: LockFaults = {};
  /** The management password was right: the phone may do what it likes. */
  isVerified = false;
  /** Until then it may come back without the password when the link on the hotspot was lost. */
  private reconnectUntil = 0;
  /** The phone's certificate id, once it has told it. */
  phoneKey = '';
  enrolment: KeyEnrolment | undefined;
  private link: LockLink | undefined;
  private knowsPhone: boolean;
  private readonly queue: DelayedQueue;

  constructor(
    readonly world: World,
    { model = 'F8C', serial, isNew = false, knowsPhone = false }: LockOptions = {},
  ) {
    const about = lockModels.find((one) => one.model === model);
    if (!about) {
      throw new Error(`No lock model "${model}"`);
    }
    this.model = model;
    this.structure = about.structure;
    const random = randomBytes(8).toString('hex').toUpperCase();
    this.serial = serial ?? (about.serialPrefix + random).slice(0, 16);
    this.log = new LockLog(world.clock, (id) => this.findUser(id)?.name);
    this.knowsPhone = knowsPhone;
    this.queue = new DelayedQueue(world.clock);
    if (!isNew) {
      this.setUpAsUsed();
    }
  }

  /** What a lock looks like where people have lived for a while. */
  private setUpAsUsed() {
    this.adminPassword = '135790';
    this.unlocks = unlockRecords(this.world.clock.now());
    this.network = this.world.wifi.joined;
    const finger = createLockKey('finger', 'Thumb', 1);
    this.users = [...this.users, createLockUser(1, 'Robin', '246810'), createLockUser(2, '小美')];
    this.keys = [finger, createLockKey('fob', 'Key ring', 1)];
    for (let hours = 50; hours > 0; hours -= 2) {
      this.log.add('FINGER_UNLOCK_EVENT', 1, finger, hours);
    }
  }

  /** A new major number makes an upgrade; the rest are updates. */
  get isUpgradeReady(): boolean {
    return this.newFirmware !== undefined && this.newFirmware[0] > this.firmware[0];
  }

  get isConnected(): boolean {
    return this.link !== undefined;
  }

  /** Over Bluetooth, where the phone answers some questions without its app. */
  get isOverBluetooth(): boolean {
    return this.link?.phoneKey !== undefined;
  }

  connect(link: LockLink) {
    const former = this.link;
    if (former) {
      this.lose();
      former.close();
    }
    this.link = link;
    this.isVerified = !link.phoneKey && this.world.clock.now() < this.reconnectUntil;
    this.enrolment = undefined;
    this.phoneKey = '';
    this.hasScannedNetworks = false;
    this.logEvent('is connected to the phone');
    if (link.phoneKey) {
      this.identifyPhone(link.phoneKey);
    }
  }

  /** The phone has told who it is. */
  identifyPhone(id: string) {
    this.phoneKey = id;
    if (!this.knowsPhone) {
      return;
    }
    this.knowsPhone = false;
    this.keys = [...this.keys, { ...createLockKey('androidPhone', '手机', 1), id }];
  }

  /** The phone has gone. */
  disconnect(link: LockLink) {
    if (this.link !== link) {
      return;
    }
    this.lose();
    this.logEvent('has lost the phone');
  }

  /** Ends the link from this side. */
  closeConnection(broken = false) {
    const { link } = this;
    if (!link) {
      return;
    }
    this.lose();
    link.close(broken);
    this.logEvent('has left the phone');
  }

  private lose() {
    this.link = undefined;
    this.reconnectUntil = this.isVerified ? this.world.clock.now() + RECONNECT_TIMEOUT_MS : 0;
  }

  private logEvent(what: string) {
    this.world.events.add({ kind: 'world', title: `The ${this.model} lock ${what}` });
  }

  say(command: number, ...fields: (number | Uint8Array)[]) {
    if (command !== this.faults.lostAnswer) {
      this.link?.send(command, concatFields(...fields));
    }
  }

  /** Does something in a while, if the phone is still there. */
  runLater(delay: number, work: () => void) {
    this.world.clock.schedule(delay, this.whileConnected(work));
  }

  /** Does what the phone has just asked for, after all that it has asked for before. */
  enqueue(work: () => void) {
    this.queue.enqueue(pace(this.world).timeFor('device'), this.whileConnected(work));
  }

  /** What is done only if the phone that is connected now still is. */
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

  /** How its owners' accounts show it. */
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
