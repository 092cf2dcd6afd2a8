/** By which the main back end knows a lock. Its card has all three. */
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
