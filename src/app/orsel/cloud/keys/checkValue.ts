import { PeripheralBleService } from '@orsel/lockchannel/PeripheralBleService';

/**
 * Computes a request's `chkval`, a checksum of its fields with which the cloud verifies the request. The
 * Bluetooth service also contains the phone's cryptography.
 */
export const computeCheckValue = (...texts: (string | number)[]) =>
  PeripheralBleService.getInstance().encryptDataWithHMacsha256(texts.join(''));

/** Adds a `chkval` to the fields. The checksum depends on the order of the fields. */
export async function withCheckValue<Fields extends Record<string, string | number>>(
  fields: Fields,
) {
  return { ...fields, chkval: await computeCheckValue(...Object.values(fields)) };
}
