import { isReviewer } from '@orsel/cloud/account/signin/reviewAccount';
import { canBeNumber } from '@orsel/framework/phonenumber/PhoneNumber';

/** To be refused before the cloud is asked. */
export const isWrongNumber = (phone: string, countryCode: string) =>
  !canBeNumber(phone, countryCode) && !isReviewer(phone);
