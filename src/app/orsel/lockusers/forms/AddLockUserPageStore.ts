import { BasePageStore } from '@orsel/framework/BasePageStore';
import { ignoreWhilePending } from '@orsel/framework/ignoreWhilePending';
import { PhoneNumber, userCountry } from '@orsel/framework/phonenumber/PhoneNumber';
import type { ParamsOf } from '@orsel/framework/routes';
import { inChinese } from '@orsel/i18n/inChinese';
import { strings } from '@orsel/i18n/strings';
import { d1Locks } from '@orsel/lockfamilies/SmartLockLocalController';

/** This screen is always in Chinese. */
const countryInChinese = () => {
  const country = userCountry();
  return { ...country, name: country.name_zhCN };
};

export class AddLockUserPageStore extends BasePageStore {
  readonly name = 'AddLockUserPageStore';
  readonly number = new PhoneNumber(this, countryInChinese());

  constructor(private readonly params: ParamsOf<'addLockUser'>) {
    super();
  }

  readonly addLockUser = ignoreWhilePending(async () => {
    const { number, pageView } = this;
    const { lockInfo, userList } = this.params;
    if (!number.isValid()) {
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
      await this.submitChange(locks.addLockUser(digits, country.tel, lockInfo.lockSn), {
        delay: 0,
        messageIfUserLeft: strings('done.added', { name: digits }),
        onSuccess: ({ toUserInfo: userInfo }) =>
          pageView.replace('lockUserInfo', { lockInfo, userInfo }),
      });
    }
  });
}
