import { isReviewAccount } from '@orsel/cloud/account/signin/reviewAccount';
import { isPossiblePhoneNumber } from '@orsel/framework/phonenumber/PhoneNumber';

/** To be refused before the cloud is asked. */
export const isInvalidPhoneNumber = (phone: string, countryCode: string) =>
  !isPossiblePhoneNumber(phone, countryCode) && !isReviewAccount(phone);
