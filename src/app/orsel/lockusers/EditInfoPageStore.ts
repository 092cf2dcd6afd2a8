import { accounts } from '@orsel/cloud/account/AccountController';
import { errorCodes } from '@orsel/foundation/constants/errorCodes';
import type { Operation } from '@orsel/foundation/results/Outcome';
import { BasePageStore } from '@orsel/framework/BasePageStore';
import { renameDevice } from '@orsel/framework/devices/renameDevice';
import { oneAtATime } from '@orsel/framework/ignoreWhilePending';
import { generalLocks } from '@orsel/generallock/GeneralLocalManagerController';
import { strings } from '@orsel/i18n/strings';
import { tolvinLocks } from '@orsel/lockfamilies/LocalManagerController';
import { action, actionBound, observable } from 'mobx';
import type { EditInfoParams } from './EditInfoParams';
import {
  complaintAbout,
  deviceName,
  type NameRules,
  nameOnLock,
  nickname,
  straightMarks,
  trimSuggestion,
} from './nameRules';

/** Gives a new name to the user, to a device or to one of its users. */
export class EditInfoPageStore extends BasePageStore {
  readonly name = 'EditInfoPageStore';
  @observable accessor newTextValue: string;
  /** Tells which characters are allowed; stays once somebody has needed it. */
  @observable accessor showTip = false;

  constructor(private readonly naming: EditInfoParams) {
    super();
    this.newTextValue = straightMarks(naming.textValue);
  }

  @actionBound changeText(text: string) {
    this.newTextValue = straightMarks(text);
  }

  /** By the button and by the keyboard. */
  readonly save = oneAtATime(async () => this.rename());

  @action private rename(): Promise<void> | undefined {
    const { naming } = this;
    switch (naming.type) {
      case 'changeUserName':
        return this.send(nickname, (name) => accounts().setUserNickname(name));
      case 'changeLockName':
        return this.send(deviceName, (name) => renameDevice(naming.lockInfo, name));
      case 'changeLockUserName':
        return this.send(nickname, (name) =>
          tolvinLocks().setLockUserDisplayName(naming.lockInfo, naming.params.userName, name),
        );
      case 'changeLockLocalUserName':
        return this.send(nameOnLock, (name) =>
          generalLocks().editLockLocalUserName(naming.lockInfo, naming.params.userId, name),
        );
    }
  }

  private send(rules: NameRules, rename: (name: string) => Operation<unknown>) {
    const name = trimSuggestion(this.newTextValue, rules);
    const complaint = complaintAbout(name, rules);
    if (complaint) {
      this.showTip ||= complaint === rules.invalid;
      this.pageView.showHUDMessage(strings(complaint));
      return undefined;
    }
    return this.order(rename(name), {
      done: strings('done.saved', { name }),
      take: () => {
        // Of the account's own name everybody hears.
        if (this.naming.type !== 'changeUserName') {
          this.naming.getNewValue?.(name);
        }
        this.pageView.goBack();
      },
      onFailure: ({ code }) => {
        if (Number(code) === errorCodes.ERR_HTTP_SERVER_DEVICE_OFFLINE) {
          this.pageView.showHUDMessage(strings('editInfoPage.deviceOfflineTip'));
        }
      },
    });
  }
}
