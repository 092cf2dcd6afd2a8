import { PeripheralBleService } from '@orsel/lockchannel/PeripheralBleService';

/** The `chkval` over these texts, written one after the other. */
export const computeCheckValue = (...texts: (string | number)[]) =>
  PeripheralBleService.getInstance().encryptDataWithHMacsha256(texts.join(''));

/** The fields of a request with their check value, which covers them in the order given. */
export async function withCheckValue<Fields extends Record<string, string | number>>(
  fields: Fields,
) {
  return { ...fields, chkval: await computeCheckValue(...Object.values(fields)) };
}
