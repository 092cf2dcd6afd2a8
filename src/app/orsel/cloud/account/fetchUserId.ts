import { OrselAPI } from '../api/OrselAPI';
import { withCheckValue } from '../keys/checkValue';
import type { PhoneNumber } from '../keys/keyService';

/** Returns the ID of the account with this phone number, or undefined if there is none. */
export async function fetchUserId(number: PhoneNumber): Promise<number | undefined> {
  return (await OrselAPI.GET_USER_INFO(await withCheckValue(number))).data?.id;
}
