/**
 * A lock's serial number, and the two IDs that the main cloud has for it. Requests expect either ID, or both.
 */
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
