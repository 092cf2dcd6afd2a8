/** The main cloud's IDs of a lock. Cards contain all three. */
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
