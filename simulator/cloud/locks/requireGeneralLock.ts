import type { DeviceRow } from '@orsel/devices/DeviceRow';
import type { GeneralLock } from '../../devices/general/GeneralLock';
import { asGeneralLock } from '../../devices/general/generalLocks';
import { ServiceError } from '../../ServiceError';
import type { CloudRequest } from '../CloudRequest';
import { requireLock } from './lockUsers';

/** Throws if the user has lost access to the device. The app recognizes this case by the error code. */
export function requireDevice({ account }: CloudRequest<unknown>, deviceId: string): DeviceRow {
  const row = account.cardRows().find((device) => device.deviceId === deviceId);
  if (!row) {
    throw new ServiceError('ERROR_HTTP_USER_NOT_AUTH', `The account has no device ${deviceId}`);
  }
  return row;
}

export function requireGeneralLock(request: CloudRequest<unknown>, deviceId: string): GeneralLock {
  const { sn = '' } = requireDevice(request, deviceId);
  const generalLock = asGeneralLock(requireLock(request, sn));
  if (!generalLock) {
    throw new ServiceError('ERROR_SYSTEM_ERROR', `${sn} isn't a General lock`);
  }
  return generalLock;
}
