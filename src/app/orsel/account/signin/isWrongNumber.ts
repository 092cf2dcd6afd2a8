import { isReviewer } from '@orsel/cloud/account/signin/reviewAccount';

const MAINLAND = '86';

/** The second and third digits that are in use. */
const mobile = /^1(3\d|4[014-9]|5[0-35-9]|6[2567]|7[0-8]|8\d|9[0-35-9])\d{8}$/;

/** Only mainland numbers are known well enough to be refused before the cloud is asked. */
export const isWrongNumber = (phone: string, countryCode: string) =>
  countryCode === MAINLAND && !mobile.test(phone) && !isReviewer(phone);
