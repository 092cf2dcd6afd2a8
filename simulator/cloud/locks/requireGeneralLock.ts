import type { DeviceRow } from '@orsel/devices/DeviceRow';
import type { GeneralLock } from '../../devices/general/GeneralLock';
import { ifGeneral } from '../../devices/general/generalLocks';
import { Refusal } from '../../ServiceError';
import type { CloudRequest } from '../CloudRequest';
import { lockOf } from './people';

/** The row of one of the account's devices. The app takes this refusal for a lock that it has lost. */
export function ownedDevice({ account }: CloudRequest<unknown>, deviceId: string): DeviceRow {
  const row = account.cardRows().find((device) => device.deviceId === deviceId);
  if (!row) {
    throw new Refusal('ERROR_HTTP_USER_NOT_AUTH', `The account has no device ${deviceId}`);
  }
  return row;
}

export function generalLockOf(request: CloudRequest<unknown>, deviceId: string): GeneralLock {
  const { sn = '' } = ownedDevice(request, deviceId);
  const general = ifGeneral(lockOf(request, sn));
  if (!general) {
    throw new Refusal('ERROR_SYSTEM_ERROR', `${sn} is no General lock`);
  }
  return general;
}
