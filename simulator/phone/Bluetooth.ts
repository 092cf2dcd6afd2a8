import { randomBytes } from 'node:crypto';
import { PeripheralBleConstant as ble } from '@orsel/lockchannel/PeripheralBleConstant';
import { asGeneralLock } from '../devices/general/generalLocks';
import { bindPhone, unlockWithPhone } from '../devices/lock/atDoor';
import { encodeId, u16 } from '../devices/lock/fields';
import type { Lock } from '../devices/lock/Lock';
import type { LockLink } from '../devices/lock/LockLink';
import { lockRegistry } from '../devices/lock/LockRegistry';
import { ServiceError } from '../ServiceError';
import { perWorld } from '../world/perWorld';
import type { World } from '../world/World';

const permission = 'android.permission.BLUETOOTH_ADVERTISE';

/** How long a lock takes to find the phone. */
const DISCOVERY_DELAY_MS = 1500;

/** The phone's Bluetooth towards locks: it advertises, and the lock that is meant connects. */
export class Bluetooth {
  /** Some phones have none that can advertise. */
  exists = true;
  private power = true;
  private connection: { lock: Lock; link: LockLink } | undefined;
  private stopDiscovery = () => {};
  private readonly switchListeners: ((on: boolean) => void)[] = [];

  constructor(private readonly world: World) {
    world.phone.onAppStart(() => this.stop());
  }

  get on(): boolean {
    return this.power;
  }

  set on(on: boolean) {
    this.power = on;
    if (!on) {
      this.stop();
    }
    const state = on ? ble.BLUETOOTH_STATE_OPEN : ble.BLUETOOTH_STATE_CLOSE;
    this.world.phone.emit('PeripheralBleModule', 'onBleChangeState', state);
    for (const told of this.switchListeners) {
      told(on);
    }
  }

  /** For an app that asks for it. Tells whether it is on then. */
  switchOn(): boolean {
    if (this.world.phone.facts.os === 'ios') {
      throw new ServiceError('ERROR_BLE_ERROR', 'Only the user can switch it on');
    }
    this.on = this.exists;
    return this.on;
  }

  /** For whatever else of the phone works with Bluetooth. */
  onSwitched(told: (on: boolean) => void) {
    this.switchListeners.push(told);
  }

  get lock(): Lock | undefined {
    return this.connection?.lock;
  }

  /** Locks can find the phone. */
  get isAdvertising(): boolean {
    return this.world.phone.inUse.has('advertising');
  }

  /** Gives one of the start results. */
  advertise(mode: number, lockId: string, keyType: number): number {
    const { keys } = this.world.phone;
    if (!this.exists) {
      return ble.BLUETOOTH_NOT_SUPPORT;
    }
    if (!this.power) {
      return ble.BLUETOOTH_NOT_OPEN;
    }
    if (this.world.phone.refusedPermissions.has(permission)) {
      return ble.BLUETOOTH_NOT_AUTH;
    }
    if (!keys.hasSecureHardware && !keys.hasShownRisk) {
      keys.hasShownRisk = true;
      return ble.NOT_SUPPORT_SAFE_TRUST_ZONE_POPUPWINDOW;
    }
    const phoneKey = keys.certificateId(keyType);
    this.stopDiscovery();
    this.world.phone.setInUse('advertising', true);
    this.discoverLock(mode, lockId, (lock) => {
      this.world.phone.setInUse('advertising', false);
      this.handleLockFound(lock, mode, phoneKey);
    });
    return ble.BLUETOOTH_OPEN_SUCCESS_AND_START_AD;
  }

  /** The person may still be on the way to the lock. */
  private discoverLock(mode: number, lockId: string, meet: (lock: Lock) => void) {
    this.stopDiscovery = this.world.clock.schedule(DISCOVERY_DELAY_MS, () => {
      const lock = lockRegistry(this.world).findByAdvertisedId(lockId);
      // General locks open to no phone that comes near.
      const isDeaf = mode === ble.BLE_ADVERTISING_BOND_MODE_UNLOCK && lock && asGeneralLock(lock);
      if (lock && !isDeaf) {
        meet(lock);
      } else {
        this.discoverLock(mode, lockId, meet);
      }
    });
  }

  stop() {
    this.world.phone.setInUse('advertising', false);
    this.stopDiscovery();
    const { connection } = this;
    this.connection = undefined;
    connection?.lock.disconnect(connection.link);
  }

  private handleLockFound(lock: Lock, mode: number, phoneKey: string) {
    switch (mode) {
      case ble.BLE_ADVERTISING_BOND_MODE_BIND_F8:
        // A lock that is connected already stays so and says nothing.
        if (!lock.isConnected) {
          this.connect(lock, phoneKey);
          lock.say(ble.BLE_P_CMD_ENTER_ADMIN_PWD_NOTI, encodeId(lock.serial));
        }
        break;
      case ble.BLE_ADVERTISING_BOND_MODE_BIND_D9:
      case ble.BLE_ADVERTISING_BOND_MODE_BIND_B3: {
        this.connect(lock, phoneKey);
        const serial = lock.faults.oldRequest ? Buffer.alloc(0) : encodeId(lock.serial);
        lock.say(ble.BLE_CMD_REQ_GET_CERT_REQ, randomBytes(113), serial);
        lock.runLater(1000, () => lock.say(ble.BLE_CMD_REQ_BOND_RESULT, u16(bindPhone(lock))));
        break;
      }
      case ble.BLE_ADVERTISING_BOND_MODE_UNLOCK:
        this.connect(lock, phoneKey);
        lock.say(ble.BLE_CMD_REQ_UNLOCK, u16(unlockWithPhone(lock)));
        break;
    }
  }

  private connect(lock: Lock, phoneKey: string) {
    this.stop();
    const link: LockLink = {
      phoneKey,
      send: (cmd, payload) =>
        this.world.phone.emit('PeripheralBleModule', 'onReceiveF8DeviceMessage', {
          cmd,
          // Bytes are signed in this module.
          data: payload.length > 0 ? [...new Int8Array(payload)] : undefined,
        }),
      close: () => {
        if (this.connection?.link === link) {
          this.connection = undefined;
        }
      },
    };
    this.connection = { lock, link };
    lock.connect(link);
  }
}

export const bluetooth = perWorld((world) => new Bluetooth(world));
