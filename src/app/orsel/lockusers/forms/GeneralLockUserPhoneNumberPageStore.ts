import { BasePageStore } from '@orsel/framework/BasePageStore';
import { askWhether } from '@orsel/framework/dialogs/confirm';
import { oneAtATime } from '@orsel/framework/ignoreWhilePending';
import { PhoneNumber } from '@orsel/framework/phonenumber/PhoneNumber';
import type { ParamsOf } from '@orsel/framework/routes';
import { generalLocks } from '@orsel/generallock/GeneralLocalManagerController';
import { strings } from '@orsel/i18n/strings';
import { isReachable } from '../checkLockReachable';
import { takesNoPhone } from './rejectsPhoneNumber';
import { filePhoneNumber, fileWithPassword } from './submitTask';

export class GeneralLockUserPhoneNumberPageStore extends BasePageStore {
  readonly name = 'GeneralLockUserPhoneNumberPageStore';
  readonly number = new PhoneNumber(this);

  constructor(private readonly params: ParamsOf<'generalLockUserPhoneNumberPage'>) {
    super();
  }

  override componentDidMount(): void {
    this.forbidCapture();
  }

  readonly addPhoneNumber = oneAtATime(async () => {
    const { number, pageView } = this;
    const { lockInfo, userInfo, userList = [] } = this.params;
    if (!number.check()) {
      pageView.showHUDMessage(strings('generalLockUserPhoneNumberPage.phoneNumberError'));
    } else if (!takesNoPhone(pageView, userList, number.digits, 'common.confirmTxt')) {
      await filePhoneNumber(this, lockInfo, userInfo);
    }
  });

  readonly deletePhoneNumber = oneAtATime(async () => {
    const isMeant = await askWhether(this.pageView, {
      headerTitle: strings('common.deleteTxt'),
      content: strings('generalLockUserPhoneNumberPage.deletePhoneNumberContent'),
      isDangerous: true,
    });
    const { lockInfo, userInfo } = this.params;
    const needsLock = lockInfo.shareUserNeedDeviceKeepAlive;
    if (isMeant && (!needsLock || (await isReachable(this, lockInfo)))) {
      await fileWithPassword(
        this,
        lockInfo,
        (password) =>
          generalLocks().remoteDeleteGeneralLockUserPhoneNumber(lockInfo, userInfo, password),
        { filed: 'lockUserDetailPage.deleteUserWaitingTitle', name: userInfo.phoneNumber },
      );
    }
  });
}
