import { ServiceError } from '../ServiceError';
import type { CloudRequest } from './CloudRequest';

export function requireDeviceBySerial({ account }: CloudRequest<unknown>, serial: string) {
  const row = account.cardRows().find(({ sn }) => sn?.toUpperCase() === serial.toUpperCase());
  if (!row) {
    throw new ServiceError('ERROR_HTTP_USER_NOT_AUTH', `The account has no lock ${serial}`);
  }
  return row;
}
