import { OrselAPI } from '../api/OrselAPI';
import { withCheckValue } from '../keys/checkValue';
import type { PhoneNumber } from '../keys/keyService';

/** Whose number it is; nothing when nobody has an account with it. */
export async function fetchUserId(number: PhoneNumber): Promise<number | undefined> {
  return (await OrselAPI.GET_USER_INFO(await withCheckValue(number))).data?.id;
}
