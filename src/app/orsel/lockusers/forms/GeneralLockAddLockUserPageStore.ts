import { BasePageStore } from '@orsel/framework/BasePageStore';
import { ignoreWhilePending } from '@orsel/framework/ignoreWhilePending';
import { pendingName } from '@orsel/framework/lock/lockUserView';
import { PhoneNumber } from '@orsel/framework/phonenumber/PhoneNumber';
import type { ParamsOf } from '@orsel/framework/routes';
import { strings } from '@orsel/i18n/strings';
import { action, actionBound, observable } from 'mobx';
import {
  invitedUserNameRules,
  replaceSmartPunctuation,
  trimIfTooLong,
  validateName,
} from '../nameRules';
import { type AllLockUsers, showErrorIfCannotAddNumber } from './showErrorIfCannotAddNumber';
import { submitEnteredPhoneNumber } from './submitTask';

export class GeneralLockAddLockUserPageStore extends BasePageStore {
  readonly name = 'GeneralLockAddLockUserPageStore';
  readonly number = new PhoneNumber(this);
  @observable accessor userName = '';
  /** The tip lists the allowed characters. */
  @observable accessor showUserNameTip = false;

  constructor(private readonly params: ParamsOf<'generalLockAddLockUserPage'>) {
    super();
  }

  override componentDidMount(): void {
    this.preventScreenCapture();
  }

  @actionBound changeUserName(userName: string): void {
    this.userName = replaceSmartPunctuation(userName);
  }

  readonly addLockUser = ignoreWhilePending(async () => {
    if (!this.validateInput()) {
      return;
    }
    await submitEnteredPhoneNumber(this, this.params.lockInfo, { userName: this.userName });
  });

  @action private validateInput(): boolean {
    this.userName = trimIfTooLong(this.userName, invitedUserNameRules);
    const { pageView, number, userName } = this;
    const errorKey = number.isValid()
      ? validateName(userName, invitedUserNameRules)
      : 'generalLockAddLockUserPage.phoneNumberError';
    if (errorKey) {
      this.showUserNameTip ||= errorKey === invitedUserNameRules.invalid;
      pageView.showHUDMessage(strings(errorKey));
      return false;
    }
    const { userList = [] } = this.params;
    if (
      showErrorIfCannotAddNumber(pageView, userList, number.digits, {
        closeButton: 'common.backTxt',
      })
    ) {
      return false;
    }
    if (userList.some((user) => namesOf(user).includes(userName))) {
      pageView.showTip(strings('generalLockAddLockUserPage.userExistTitle'));
      return false;
    }
    return true;
  }
}

/** Only invited users have an `optType`. The other users may have a new name that is still pending. */
const namesOf = (user: AllLockUsers[number]) =>
  'optType' in user ? [user.toNickname] : [user.userName, pendingName(user)];
