import { isReviewAccount } from '@orsel/cloud/account/signin/reviewAccount';
import { isPossiblePhoneNumber } from '@orsel/framework/phonenumber/PhoneNumber';

/** Detects typing errors without a request. The accounts of app store reviewers are always valid. */
export const isMalformedPhoneNumber = (phone: string, countryCode: string) =>
  !isPossiblePhoneNumber(phone, countryCode) && !isReviewAccount(phone);
