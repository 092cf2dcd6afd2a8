import { isReviewAccount } from '@orsel/cloud/account/signin/reviewAccount';
import { isPossiblePhoneNumber } from '@orsel/framework/phonenumber/PhoneNumber';

/** The accounts of app store reviewers may have any format. */
export const isMalformedPhoneNumber = (phone: string, countryCode: string) =>
  !isPossiblePhoneNumber(phone, countryCode) && !isReviewAccount(phone);
