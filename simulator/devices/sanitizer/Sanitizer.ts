import { randomBytes } from 'node:crypto';
import { locks } from '@orsel/foundation/constants/locks';
import type { DeviceRow } from '@orsel/home/devices/DeviceRow';
import { BleConstant } from '@orsel/sanitizer/logic/BleConstant';
import type { Account, OwnedDevice } from '../../cloud/accounts/Account';
import { SanitizerKeys } from '../../cloud/SanitizerKeys';
import type { World } from '../../world/World';

const { DEVICE_WORK_MODE_FANGYI, SYSTEM_STATE } = BleConstant;

/** An air sanitizer, alone or in an accessory through which the cloud reaches it. */
export class Sanitizer implements OwnedDevice {
  /** Users' phones have it too. */
  readonly localKey = randomBytes(16);
  /** What the cloud holds of that. */
  readonly savedKeys: SanitizerKeys;
  mode: number = DEVICE_WORK_MODE_FANGYI;
  power: number = SYSTEM_STATE.POWER_ON;
  battery = 80;
  /** The phone is near enough for Bluetooth. */
  isNear = true;
  /** Major, minor and build number. */
  firmware: readonly [number, number, number];
  /** Since it was made: ion generator, whole device, strong mode, and how often it was charged. */
  runRecord: readonly [number, number, number, number] = [3600, 7200, 1800, 12];
  /** As it was set last. Until then the app hears that it isn't set. */
  clock = '';

  constructor(
    readonly world: World,
    /** As the cloud lists it. */
    public row: DeviceRow,
  ) {
    const [major = 1, minor = 0, build = 0] = (row.extData?.firmwareVersion ?? '')
      .split('.')
      .map(Number);
    this.savedKeys = new SanitizerKeys(world, this.localKey);
    this.firmware = [major, minor, build];
  }

  get serial(): string {
    return this.row.sn ?? '';
  }

  /** As its radio tells it: 7C:2A:31:00:A0:01. */
  get address(): string {
    return (this.row.extData?.macAddr?.match(/../g) ?? []).join(':').toUpperCase();
  }

  get accessory() {
    return this.row.extData?.attach ?? undefined;
  }

  get isOn(): boolean {
    return this.power === SYSTEM_STATE.POWER_ON;
  }

  cardRow(account: Account): DeviceRow {
    const role = this.savedKeys.roleOf(account);
    return { ...this.row, master: role === locks.DEVICE_ROLE.MASTER };
  }
}
