import type { KnownPhoneCert, MessageRow } from '@orsel/cloud/api/responses/account';
import type { DeviceRow } from '@orsel/devices/DeviceRow';
import type { UserKey } from '../../keys/KeyService';

/** A phone's certificate in the cloud. */
export interface Certificate extends KnownPhoneCert {
  /** 0: the key is in the phone's own key store. 1: it is a key of the key service. */
  readonly connectType: number;
  readonly publicKey: string;
}

/** A lock or sanitizer in a user's account. */
export interface OwnedDevice {
  /** The device's row in the app's device list. */
  cardRow(account: Account): DeviceRow;
}

export class Account {
  nickName = '';
  avatarUrl = '';
  quickUnlock = false;
  /** True until the first sign-in. */
  newUser = true;
  /** The user's key in the key service. */
  userKey: UserKey | undefined;
  certificates: readonly Certificate[] = [];
  readonly devices: OwnedDevice[] = [];
  /** Names that the user has given to devices, by serial. */
  readonly deviceNames = new Map<string, string>();
  /** Maps the serial of a lock to the `connectType` of the phone key that the lock accepted last. */
  private readonly connectTypes = new Map<string, number>();
  /** Newest first. */
  messages: readonly MessageRow[] = [];

  constructor(
    readonly userId: number,
    public countryCode: string,
    public phoneNumber: string,
  ) {}

  /** Identifies the user in the key service. */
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

  /** The app's device list. */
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
