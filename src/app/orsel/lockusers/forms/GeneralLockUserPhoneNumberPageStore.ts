import { BasePageStore } from '@orsel/framework/BasePageStore';
import { confirm } from '@orsel/framework/dialogs/confirm';
import { ignoreWhilePending } from '@orsel/framework/ignoreWhilePending';
import { PhoneNumber } from '@orsel/framework/phonenumber/PhoneNumber';
import type { ParamsOf } from '@orsel/framework/routes';
import { generalLocks } from '@orsel/generallock/GeneralLocalManagerController';
import { strings } from '@orsel/i18n/strings';
import { checkLockReachable } from '../checkLockReachable';
import { showErrorIfCannotAddNumber } from './showErrorIfCannotAddNumber';
import { submitEnteredPhoneNumber, submitTaskWithPassword } from './submitTask';

export class GeneralLockUserPhoneNumberPageStore extends BasePageStore {
  readonly name = 'GeneralLockUserPhoneNumberPageStore';
  readonly number = new PhoneNumber(this);

  constructor(private readonly params: ParamsOf<'generalLockUserPhoneNumberPage'>) {
    super();
  }

  override componentDidMount(): void {
    this.preventScreenCapture();
  }

  readonly addPhoneNumber = ignoreWhilePending(async () => {
    const { number, pageView } = this;
    const { lockInfo, userInfo, userList = [] } = this.params;
    if (!number.isValid()) {
      pageView.showHUDMessage(strings('generalLockUserPhoneNumberPage.phoneNumberError'));
    } else if (
      !showErrorIfCannotAddNumber(pageView, userList, number.digits, {
        closeButton: 'common.confirmTxt',
      })
    ) {
      await submitEnteredPhoneNumber(this, lockInfo, userInfo);
    }
  });

  readonly deletePhoneNumber = ignoreWhilePending(async () => {
    const isConfirmed = await confirm(this.pageView, {
      headerTitle: strings('common.deleteTxt'),
      content: strings('generalLockUserPhoneNumberPage.deletePhoneNumberContent'),
      isDestructive: true,
    });
    const { lockInfo, userInfo } = this.params;
    const mustBeOnline = lockInfo.shareUserNeedDeviceKeepAlive;
    if (isConfirmed && (!mustBeOnline || (await checkLockReachable(this, lockInfo)))) {
      await submitTaskWithPassword(
        this,
        lockInfo,
        (password) =>
          generalLocks().remoteDeleteGeneralLockUserPhoneNumber(lockInfo, userInfo, password),
        // Despite its key, this text isn't only for users: 'Waiting for lock to delete'
        { successKey: 'lockUserDetailPage.deleteUserWaitingTitle', name: userInfo.phoneNumber },
      );
    }
  });
}
