import { accounts } from '@orsel/cloud/account/AccountController';
import { errorCodes } from '@orsel/foundation/constants/errorCodes';
import type { Operation } from '@orsel/foundation/results/Outcome';
import { BasePageStore } from '@orsel/framework/BasePageStore';
import { renameDevice } from '@orsel/framework/devices/renameDevice';
import { ignoreWhilePending } from '@orsel/framework/ignoreWhilePending';
import { generalLocks } from '@orsel/generallock/GeneralLocalManagerController';
import { strings } from '@orsel/i18n/strings';
import { tolvinLocks } from '@orsel/lockfamilies/LocalManagerController';
import { action, actionBound, observable } from 'mobx';
import type { EditInfoParams } from './EditInfoParams';
import {
  deviceNameRules,
  lockUserNameRules,
  type NameRules,
  nicknameRules,
  replaceSmartPunctuation,
  trimIfTooLong,
  validateName,
} from './nameRules';

export class EditInfoPageStore extends BasePageStore {
  readonly name = 'EditInfoPageStore';
  @observable accessor newTextValue: string;
  /** The tip lists the allowed characters. */
  @observable accessor showTip = false;

  constructor(private readonly params: EditInfoParams) {
    super();
    this.newTextValue = replaceSmartPunctuation(params.textValue);
  }

  @actionBound changeText(text: string) {
    this.newTextValue = replaceSmartPunctuation(text);
  }

  readonly save = ignoreWhilePending(async () => this.rename());

  @action private rename(): Promise<void> | undefined {
    const { params } = this;
    switch (params.type) {
      case 'changeUserName':
        return this.submitName(nicknameRules, (name) => accounts().setUserNickname(name));
      case 'changeLockName':
        return this.submitName(deviceNameRules, (name) => renameDevice(params.lockInfo, name));
      case 'changeLockUserName':
        return this.submitName(nicknameRules, (name) =>
          tolvinLocks().setLockUserDisplayName(params.lockInfo, params.params.userName, name),
        );
      case 'changeLockLocalUserName':
        if (
          params.getTakenNames?.().includes(trimIfTooLong(this.newTextValue, lockUserNameRules))
        ) {
          this.pageView.showTip(strings('generalLockAddLockUserPage.userExistTitle'));
          return undefined;
        }
        return this.submitName(lockUserNameRules, (name) =>
          generalLocks().editLockLocalUserName(params.lockInfo, params.params.userId, name),
        );
    }
  }

  private submitName(rules: NameRules, saveName: (name: string) => Operation<unknown>) {
    const name = trimIfTooLong(this.newTextValue, rules);
    const errorKey = validateName(name, rules);
    if (errorKey) {
      this.showTip ||= errorKey === rules.invalid;
      this.pageView.showHUDMessage(strings(errorKey));
      return undefined;
    }
    return this.submitChange(saveName(name), {
      messageIfUserLeft: strings('done.saved', { name }),
      onSuccess: () => {
        // Other screens learn about a new account name from an event.
        if (this.params.type !== 'changeUserName') {
          this.params.getNewValue?.(name);
        }
        this.pageView.goBack();
      },
      // Replaces the general error message.
      onFailure: ({ code }) => {
        if (Number(code) === errorCodes.ERR_HTTP_SERVER_DEVICE_OFFLINE) {
          this.pageView.showHUDMessage(strings('editInfoPage.deviceOfflineTip'));
        }
      },
    });
  }
}
