/** A lock's serial number and its two IDs in the main cloud. Cards contain all three. */
export interface LockIds {
  readonly devId: string;
  readonly lockSn: string;
  readonly deviceId: string;
}

export const idsOf = ({ devId, lockSn, deviceId }: LockIds): LockIds => ({
  devId,
  lockSn,
  deviceId,
});
