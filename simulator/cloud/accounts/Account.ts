import type { KnownPhoneCert, MessageRow } from '@orsel/cloud/api/responses/account';
import type { DeviceRow } from '@orsel/devices/DeviceRow';
import type { UserKey } from '../../keys/KeyService';

export interface Certificate extends KnownPhoneCert {
  /** 0: the phone's own key. 1: the user's key, from the key service. */
  readonly connectType: number;
  readonly publicKey: string;
}

export interface OwnedDevice {
  /** The device's row in the app's device list. */
  cardRow(account: Account): DeviceRow;
}

export class Account {
  nickName = '';
  avatarUrl = '';
  quickUnlock = false;
  newUser = true;
  userKey: UserKey | undefined;
  certificates: readonly Certificate[] = [];
  readonly devices: OwnedDevice[] = [];
  /** By the device's serial. */
  readonly deviceNames = new Map<string, string>();
  /** The `connectType` of the phone's key on each lock, by the lock's serial. */
  private readonly connectTypes = new Map<string, number>();
  /** Newest first. */
  messages: readonly MessageRow[] = [];

  constructor(
    readonly userId: number,
    public countryCode: string,
    public phoneNumber: string,
  ) {}

  get fullPhoneNumber(): string {
    return this.countryCode + this.phoneNumber;
  }

  addDevices(...devices: OwnedDevice[]): this {
    this.devices.push(...devices);
    return this;
  }

  /** Called when a lock has accepted a key of the user's phone. */
  addPhoneKey(lock: OwnedDevice, connectType: number) {
    const { sn = '' } = lock.cardRow(this);
    if (!this.hasDevice(sn)) {
      this.addDevices(lock);
    }
    this.connectTypes.set(sn, connectType);
  }

  cardRows(): DeviceRow[] {
    return this.devices.map((device) => {
      const row = device.cardRow(this);
      const { sn = '', extData } = row;
      const connectType = this.connectTypes.get(sn);
      return {
        ...row,
        nickname: this.deviceNames.get(sn) ?? row.nickname,
        // `showType` 0: the phone can use the lock.
        ...(connectType !== undefined && { connectType, extData: { ...extData, showType: 0 } }),
      };
    });
  }

  hasDevice(serial: string): boolean {
    return this.devices.some((device) => device.cardRow(this).sn === serial);
  }

  removeDevice(serial: string) {
    const index = this.devices.findIndex((device) => device.cardRow(this).sn === serial);
    if (index >= 0) {
      this.devices.splice(index, 1);
    }
  }
}
