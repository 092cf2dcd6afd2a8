import type { KnownPhoneCert, MessageRow } from '@orsel/cloud/api/responses/account';
import type { DeviceRow } from '@orsel/devices/DeviceRow';
import type { UserKey } from '../../keys/KeyService';

/** A phone's certificate, as the cloud keeps it. */
export interface Certificate extends KnownPhoneCert {
  /** 0 for a key in the phone's own key store, 1 for one of the key service. */
  readonly connectType: number;
  readonly publicKey: string;
}

/** A lock or a sanitizer, as far as its owner's account knows it. */
export interface OwnedDevice {
  /** Its row in the app's list of devices. */
  cardRow(account: Account): DeviceRow;
}

/** A person's account on the platform. */
export class Account {
  nickName = '';
  avatarUrl = '';
  quickUnlock = false;
  /** Nobody has signed in yet. */
  newUser = true;
  /** In the key service. */
  userKey: UserKey | undefined;
  certificates: readonly Certificate[] = [];
  readonly devices: OwnedDevice[] = [];
  /** What the person calls them, by their serials. */
  readonly deviceNames = new Map<string, string>();
  /** The types of the phone's keys that locks have taken since the world began, by their serials. */
  private readonly keyTypes = new Map<string, number>();
  /** Newest first. */
  messages: readonly MessageRow[] = [];

  constructor(
    readonly userId: number,
    public countryCode: string,
    public phoneNumber: string,
  ) {}

  /** The name under which the key service knows the person. */
  get fullPhoneNumber(): string {
    return this.countryCode + this.phoneNumber;
  }

  addDevices(...devices: OwnedDevice[]): this {
    this.devices.push(...devices);
    return this;
  }

  /** A lock has taken a key of the person's phone, which is of this type. */
  addPhoneKey(lock: OwnedDevice, keyType: number) {
    const { sn = '' } = lock.cardRow(this);
    if (!this.hasDevice(sn)) {
      this.addDevices(lock);
    }
    this.keyTypes.set(sn, keyType);
  }

  /** The devices as the app's list has them. */
  cardRows(): DeviceRow[] {
    return this.devices.map((device) => {
      const row = device.cardRow(this);
      const { sn = '', extData } = row;
      const connectType = this.keyTypes.get(sn);
      return {
        ...row,
        nickname: this.deviceNames.get(sn) ?? row.nickname,
        ...(connectType !== undefined && { connectType, extData: { ...extData, showType: 0 } }),
      };
    });
  }

  hasDevice(serial: string): boolean {
    return this.devices.some((device) => device.cardRow(this).sn === serial);
  }

  /** The device with this serial is not the person's any more. */
  removeDevice(serial: string) {
    const place = this.devices.findIndex((device) => device.cardRow(this).sn === serial);
    if (place >= 0) {
      this.devices.splice(place, 1);
    }
  }
}
