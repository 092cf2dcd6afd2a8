import { china } from '@orsel/account/country/Country';
import { PhoneNumber } from '@orsel/account/country/PhoneNumber';
import { EventType } from '@orsel/foundation/constants/EventType';
import { AppEventBus } from '@orsel/foundation/events/AppEventBus';
import { BasePageStore } from '@orsel/framework/BasePageStore';
import { oneAtATime } from '@orsel/framework/oneAtATime';
import type { ParamsOf } from '@orsel/framework/routes';
import { ZH } from '@orsel/i18n/ZH';
import { SmartLockLocalController } from '@orsel/lockfamilies/SmartLockLocalController';

export class AddLockUserPageStore extends BasePageStore {
  readonly name = 'AddLockUserPageStore';
  readonly number = new PhoneNumber(this, { ...china, name: china.name_zhCN });

  constructor(private readonly params: ParamsOf<'addLockUser'>) {
    super();
  }

  readonly addLockUser = oneAtATime(async () => {
    const { number, pageView } = this;
    const { lockInfo, userList } = this.params;
    if (!number.check()) {
      pageView.showHUDMessage(ZH.LOGIN_PAGE_PLEASE_INPUT_RIGHT_PHONE);
    } else if (userList.some(({ phoneNumber }) => phoneNumber === number.digits)) {
      pageView.showWarnPopup({
        headerTitle: '提示',
        content: '该用户已经授权该设备',
        confirmBtnTxt: '确定',
      });
    } else {
      const { digits, country } = number;
      const locks = SmartLockLocalController.getInstance();
      const grant = this.request(
        locks.addLockUser(digits, country.tel, lockInfo.lockSn),
        ({ toUserInfo: userInfo }) => {
          AppEventBus.emit(EventType.EVENT_TYPE_ON_REFRESH_LOCK_USER_LIST);
          pageView.replace('lockUserInfo', { lockInfo, userInfo });
        },
      );
      await this.whileLoading(grant, { delay: 0 });
    }
  });
}
