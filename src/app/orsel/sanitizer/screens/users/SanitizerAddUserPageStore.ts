/*
 * Checks a phone number and shares a sanitizer with its owner. Invalid numbers and numbers in
 * `userList` are turned down without a request. That list was handed over when the page opened and
 * may be outdated, so the server can still answer that the user exists, which leads to the same
 * tip. After success, the new user's page replaces this one, so going back skips the form.
 */
import type { CardDeviceInfoModel } from '@orsel/devices/CardDeviceInfoModel';
import { errorCodes } from '@orsel/foundation/constants/errorCodes';
import { BasePageStore } from '@orsel/framework/BasePageStore';
import { ignoreWhilePending } from '@orsel/framework/ignoreWhilePending';
import { PhoneNumber } from '@orsel/framework/phonenumber/PhoneNumber';
import { strings } from '@orsel/i18n/strings';
import { sanitizers } from '../../logic/SanitizerLocalController';
import type { SanitizerUser } from '../../routes';

export class SanitizerAddUserPageStore extends BasePageStore {
  readonly name = 'SanitizerAddUserPageStore';
  readonly number = new PhoneNumber(this);

  constructor(
    private readonly deviceInfo: CardDeviceInfoModel,
    private readonly userList: readonly SanitizerUser[],
  ) {
    super();
  }

  readonly addUser = ignoreWhilePending(async () => {
    const { deviceInfo, number, pageView } = this;
    if (!number.isValid()) {
      pageView.showHUDMessage(strings('sanitizerAddUserPage.numberErrorMsg'));
    } else if (this.userList.some(({ phoneNumber }) => phoneNumber === number.digits)) {
      pageView.showTip(strings('sanitizerAddUserPage.deviceHadBindPopContent'));
    } else {
      // Read once before the request, because the user may stop waiting and type another number.
      // The late message must name the number that was sent.
      const { digits, country } = number;
      const share = sanitizers().addUser(deviceInfo, digits, country.tel);
      await this.submitChange(share, {
        messageIfUserLeft: strings('done.added', { name: digits }),
        onSuccess: ({ toUserInfo: userInfo }) =>
          pageView.replace('sanitizerUserInfoPage', { deviceInfo, userInfo }),
        onFailure: ({ code }) => {
          if (code === errorCodes.ERR_HTTP_SERVER_DATA_EXIST) {
            pageView.showTip(strings('sanitizerAddUserPage.deviceHadBindPopContent'));
          }
        },
      });
    }
  });
}
