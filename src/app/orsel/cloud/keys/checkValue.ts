import { PeripheralBleService } from '@orsel/lockchannel/PeripheralBleService';

/** Computes a request's `chkval` from the joined texts. */
export const computeCheckValue = (...texts: (string | number)[]) =>
  PeripheralBleService.getInstance().encryptDataWithHMacsha256(texts.join(''));

/** Adds a `chkval` to the fields. It depends on their order. */
export async function withCheckValue<Fields extends Record<string, string | number>>(
  fields: Fields,
) {
  return { ...fields, chkval: await computeCheckValue(...Object.values(fields)) };
}
