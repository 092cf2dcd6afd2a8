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

/** The phone's Bluetooth for locks. The phone advertises, and the lock connects to it. */
export class Bluetooth {
  isSupported = true;
  private isPoweredOn = true;
  private connection: { connectedLock: Lock; link: LockLink } | undefined;
  private stopWaiting = () => {};
  private readonly switchListeners: ((on: boolean) => void)[] = [];

  constructor(private readonly world: World) {
    world.phone.onAppStart(() => this.stop());
  }

  get on(): boolean {
    return this.isPoweredOn;
  }

  set on(on: boolean) {
    this.isPoweredOn = on;
    if (!on) {
      this.stop();
    }
    const state = on ? ble.BLUETOOTH_STATE_OPEN : ble.BLUETOOTH_STATE_CLOSE;
    this.world.phone.emit('PeripheralBleModule', 'onBleChangeState', state);
    for (const listener of this.switchListeners) {
      listener(on);
    }
  }

  /** Called when the app wants to switch Bluetooth on. */
  switchOn(): boolean {
    if (this.world.phone.properties.os === 'ios') {
      throw new ServiceError('ERROR_BLE_ERROR', 'Only the user can enable Bluetooth');
    }
    this.on = this.isSupported;
    return this.on;
  }

  onSwitched(listener: (on: boolean) => void) {
    this.switchListeners.push(listener);
  }

  get connectedLock(): Lock | undefined {
    return this.connection?.connectedLock;
  }

  get isAdvertising(): boolean {
    return this.world.phone.inUse.has('advertising');
  }

  /** Returns a status code for the app, such as `BLUETOOTH_NOT_OPEN`. */
  advertise(mode: number, lockId: string, keyType: number): number {
    const { keys } = this.world.phone;
    if (!this.isSupported) {
      return ble.BLUETOOTH_NOT_SUPPORT;
    }
    if (!this.isPoweredOn) {
      return ble.BLUETOOTH_NOT_OPEN;
    }
    if (this.world.phone.refusedPermissions.has(permission)) {
      return ble.BLUETOOTH_NOT_AUTH;
    }
    // Only the first call returns this code: the app then warns the user and calls again.
    if (!keys.hasSecureHardware && !keys.hasReportedMissingHardware) {
      keys.hasReportedMissingHardware = true;
      return ble.NOT_SUPPORT_SAFE_TRUST_ZONE_POPUPWINDOW;
    }
    const certificateId = keys.certificateId(keyType);
    this.stopWaiting();
    this.world.phone.setInUse('advertising', true);
    this.waitForLock(mode, lockId, (lock) => {
      this.world.phone.setInUse('advertising', false);
      this.handleLockFound(lock, mode, certificateId);
    });
    return ble.BLUETOOTH_OPEN_SUCCESS_AND_START_AD;
  }

  /** Waits until a lock finds the phone. An empty `lockId` means the lock where the user stands. */
  private waitForLock(mode: number, lockId: string, onFound: (lock: Lock) => void) {
    this.stopWaiting = this.world.clock.schedule(DISCOVERY_DELAY_MS, () => {
      const lock = lockRegistry(this.world).findByAdvertisedId(lockId);
      // General locks don't open over Bluetooth.
      const isUnsupported =
        mode === ble.BLE_ADVERTISING_BOND_MODE_UNLOCK && lock && asGeneralLock(lock);
      if (lock && !isUnsupported) {
        onFound(lock);
      } else {
        // The user may still walk to another lock.
        this.waitForLock(mode, lockId, onFound);
      }
    });
  }

  stop() {
    this.world.phone.setInUse('advertising', false);
    this.stopWaiting();
    const { connection } = this;
    this.connection = undefined;
    connection?.connectedLock.disconnect(connection.link);
  }

  private handleLockFound(lock: Lock, mode: number, certificateId: string) {
    switch (mode) {
      case ble.BLE_ADVERTISING_BOND_MODE_BIND_F8:
        if (!lock.isConnected) {
          this.connect(lock, certificateId);
          lock.send(ble.BLE_P_CMD_ENTER_ADMIN_PWD_NOTI, encodeId(lock.serial));
        }
        break;
      case ble.BLE_ADVERTISING_BOND_MODE_BIND_D9:
      case ble.BLE_ADVERTISING_BOND_MODE_BIND_B3: {
        this.connect(lock, certificateId);
        // A certificate request consists of 113 bytes and the lock's serial. The older format has no serial.
        const serial = lock.faults.oldCertificateRequest ? Buffer.alloc(0) : encodeId(lock.serial);
        lock.send(ble.BLE_CMD_REQ_GET_CERT_REQ, randomBytes(113), serial);
        // On a real phone, the native module answers the request. Here, the lock continues without an answer.
        lock.runLater(1000, () => lock.send(ble.BLE_CMD_REQ_BOND_RESULT, u16(bindPhone(lock))));
        break;
      }
      case ble.BLE_ADVERTISING_BOND_MODE_UNLOCK:
        this.connect(lock, certificateId);
        lock.send(ble.BLE_CMD_REQ_UNLOCK, u16(unlockWithPhone(lock)));
        break;
    }
  }

  private connect(lock: Lock, certificateId: string) {
    this.stop();
    const link: LockLink = {
      phoneKeyId: certificateId,
      send: (cmd, payload) =>
        this.world.phone.emit('PeripheralBleModule', 'onReceiveF8DeviceMessage', {
          cmd,
          // The native module sends bytes as signed numbers.
          data: payload.length > 0 ? [...new Int8Array(payload)] : undefined,
        }),
      close: () => {
        if (this.connection?.link === link) {
          this.connection = undefined;
        }
      },
    };
    this.connection = { connectedLock: lock, link };
    lock.connect(link);
  }
}

export const bluetooth = perWorld((world) => new Bluetooth(world));
