import { BasePageStore } from '@orsel/framework/BasePageStore';
import { oneAtATime } from '@orsel/framework/ignoreWhilePending';
import { PhoneNumber } from '@orsel/framework/phonenumber/PhoneNumber';
import type { ParamsOf } from '@orsel/framework/routes';
import { strings } from '@orsel/i18n/strings';
import { action, actionBound, observable } from 'mobx';
import { complaintAbout, newNameOnLock, straightMarks, trimSuggestion } from '../nameRules';
import { type PeopleOfLock, takesNoPhone } from './rejectsPhoneNumber';
import { filePhoneNumber } from './submitTask';

export class GeneralLockAddLockUserPageStore extends BasePageStore {
  readonly name = 'GeneralLockAddLockUserPageStore';
  readonly number = new PhoneNumber(this);
  @observable accessor userName = '';
  /** Tells which characters a name may have; stays once somebody has needed it. */
  @observable accessor showUserNameTip = false;

  constructor(private readonly params: ParamsOf<'generalLockAddLockUserPage'>) {
    super();
  }

  override componentDidMount(): void {
    this.forbidCapture();
  }

  @actionBound changeUserName(userName: string): void {
    this.userName = straightMarks(userName);
  }

  readonly addLockUser = oneAtATime(async () => {
    if (!this.canAdd()) {
      return;
    }
    await filePhoneNumber(this, this.params.lockInfo, { userName: this.userName });
  });

  /** If not, it says why. */
  @action private canAdd(): boolean {
    this.userName = trimSuggestion(this.userName, newNameOnLock);
    const { pageView, number, userName } = this;
    const complaint = number.check()
      ? complaintAbout(userName, newNameOnLock)
      : 'generalLockAddLockUserPage.phoneNumberError';
    if (complaint) {
      this.showUserNameTip ||= complaint === newNameOnLock.invalid;
      pageView.showHUDMessage(strings(complaint));
      return false;
    }
    const { userList = [] } = this.params;
    if (takesNoPhone(pageView, userList, number.digits, 'common.backTxt')) {
      return false;
    }
    if (userList.some((person) => nameOf(person) === userName)) {
      pageView.showTip(strings('generalLockAddLockUserPage.userExistTitle'));
      return false;
    }
    return true;
  }
}

const nameOf = (person: PeopleOfLock[number]) =>
  'optType' in person ? person.toNickname : person.userName;
