import { observable } from 'mobx';
import { packBits, uidBytes } from '../protocol/fields';
import { PayloadReader } from '../protocol/PayloadReader';
import { nameBytes } from '../protocol/userOrKeyName';
import { type KeyFlags, parseKeyFlags } from './NewKeyInfo';

export const KEY_RECORD_LENGTH = 27;

/**
 * A key that the lock has stored. Several screens share this object, so new data from the lock updates it in
 * place.
 */
export class LockKeyRecord implements KeyFlags {
  keyId = '';
  /** The next four fields are bits of this byte, see `KeyFlags`. */
  @observable accessor keyAuthFlag = 0;
  @observable accessor admin = false;
  @observable accessor timered = false;
  @observable accessor forbidden = false;
  @observable accessor loss = false;
  @observable accessor displayName = '';
  @observable accessor lockUserId = 0;
  /** Not used by the app, which sends it back unchanged. */
  rssi = 0;
  /** The record as the lock sent it. */
  keyInfoData: Uint8Array = new Uint8Array(KEY_RECORD_LENGTH);

  get id(): string {
    return this.keyId;
  }

  update({ keyInfoData }: Pick<LockKeyRecord, 'keyInfoData'>): this {
    this.keyInfoData = keyInfoData;
    const data = new PayloadReader(keyInfoData);
    this.keyId = data.uid();
    this.keyAuthFlag = data.u8();
    Object.assign(this, parseKeyFlags(this.keyAuthFlag));
    this.displayName = data.name();
    this.lockUserId = data.u8();
    this.rssi = data.u8();
    return this;
  }
}

export const readLockKey = (record: PayloadReader) =>
  new LockKeyRecord().update({ keyInfoData: record.readBytes(KEY_RECORD_LENGTH) });

export const packKeyFlags = ({ admin, timered, forbidden, loss }: KeyFlags) =>
  packBits(admin, timered, forbidden, loss);

type KeyFields = Pick<
  LockKeyRecord,
  'keyId' | 'keyAuthFlag' | 'displayName' | 'lockUserId' | 'rssi'
>;

export const keyBytes = ({ keyId, keyAuthFlag, displayName, lockUserId, rssi }: KeyFields) => [
  ...uidBytes(keyId),
  keyAuthFlag,
  ...nameBytes(displayName),
  lockUserId,
  rssi,
];

/** Payload of the edit command. Fields that are missing in `changes` keep their value. */
export function keyEditBytes(key: LockKeyRecord, changes: Partial<KeyFields>): number[] {
  const { keyId, keyAuthFlag, displayName, lockUserId, rssi } = key;
  return keyBytes({ keyId, keyAuthFlag, displayName, lockUserId, rssi, ...changes });
}
