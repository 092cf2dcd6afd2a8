import { BasePageStore } from '@orsel/framework/BasePageStore';
import { oneAtATime } from '@orsel/framework/ignoreWhilePending';
import { ownCountry, PhoneNumber } from '@orsel/framework/phonenumber/PhoneNumber';
import type { ParamsOf } from '@orsel/framework/routes';
import { inChinese } from '@orsel/i18n/inChinese';
import { strings } from '@orsel/i18n/strings';
import { d1Locks } from '@orsel/lockfamilies/SmartLockLocalController';

/** Its screen is Chinese in every language. */
const countryInChinese = () => {
  const country = ownCountry();
  return { ...country, name: country.name_zhCN };
};

export class AddLockUserPageStore extends BasePageStore {
  readonly name = 'AddLockUserPageStore';
  readonly number = new PhoneNumber(this, countryInChinese());

  constructor(private readonly params: ParamsOf<'addLockUser'>) {
    super();
  }

  readonly addLockUser = oneAtATime(async () => {
    const { number, pageView } = this;
    const { lockInfo, userList } = this.params;
    if (!number.check()) {
      pageView.showHUDMessage('请输入正确的手机号');
    } else if (userList.some(({ phoneNumber }) => phoneNumber === number.digits)) {
      pageView.showWarnPopup({
        headerTitle: '提示',
        content: '该用户已经授权该设备',
        confirmBtnTxt: inChinese.confirm,
      });
    } else {
      const { digits, country } = number;
      const locks = d1Locks();
      await this.order(locks.addLockUser(digits, country.tel, lockInfo.lockSn), {
        delay: 0,
        done: strings('done.added', { name: digits }),
        take: ({ toUserInfo: userInfo }) =>
          pageView.replace('lockUserInfo', { lockInfo, userInfo }),
      });
    }
  });
}
