import { AccountController } from '@orsel/cloud/account/AccountController';
import { DomainType } from '@orsel/foundation/constants/DomainType';
import { deviceProfile } from '@orsel/foundation/constants/deviceProfile';
import { BaseException } from '@orsel/foundation/errors/BaseException';
import { BasePageStore } from '@orsel/framework/BasePageStore';
import { GeneralLocalManagerController } from '@orsel/generallock/GeneralLocalManagerController';
import { strings } from '@orsel/i18n/strings';
import { LocalManagerController } from '@orsel/lockfamilies/LocalManagerController';
import { SmartLockLocalController } from '@orsel/lockfamilies/SmartLockLocalController';
import { SanitizerLocalController } from '@orsel/sanitizer/logic/SanitizerLocalController';
import { actionBound, observable } from 'mobx';
import type { DeviceName, EditInfoParams, LockLocalUserName, LockUserName } from './EditInfoParams';
import { complaintAbout, deviceName, type NameRules, nameOnLock, nickname } from './nameRules';

const { Smartlock, SmartDoor, Sanitizer } = deviceProfile.DEVICE_PROFILE.Category;

/** Gives a new name to the user, to a device or to one of its users. */
export class EditInfoPageStore extends BasePageStore {
  readonly name = 'EditInfoPageStore';
  @observable accessor newTextValue: string;
  /** Tells which characters are allowed; stays once somebody has needed it. */
  @observable accessor showTip = false;
  private sentName = '';

  protected override results = {
    [DomainType.SET_USER_NICKNAME]: () => this.pageView.goBack(),
    [DomainType.SET_LOCK_DISPLAY_NAME]: () => this.editSuccess(),
    [DomainType.SMART_LOCK_LOCAL_SET_LOCK_DISPLAY_NAME]: () => this.editSuccess(),
    [DomainType.SANITIZER_LOCAL_SET_DEVICE_NICK_NAME]: () => this.editSuccess(),
    [DomainType.SET_LOCK_USER_DISPLAY_NAME]: () => this.editSuccess(),
    [DomainType.GENERAL_LOCK_LOCAL_UPDATE_LOCK_LOCAL_USER_NAME]: () => this.editSuccess(),
  };

  constructor(private readonly naming: EditInfoParams) {
    super();
    this.newTextValue = naming.textValue;
  }

  @actionBound changeText(text: string) {
    this.newTextValue = text;
  }

  @actionBound save() {
    const { naming } = this;
    switch (naming.type) {
      case 'changeUserName':
        return this.editUserDisplayName();
      case 'changeLockName':
        return this.editLockDisplayName(naming);
      case 'changeLockUserName':
        return this.editLockUserDisplayName(naming);
      case 'changeLockLocalUserName':
        return this.editLockLocalUserName(naming);
    }
  }

  private editUserDisplayName() {
    this.send(nickname, (name) => {
      this.pageView.showHUDLoading({ delay: 0 });
      AccountController.getInstance().setUserNickname(this, name);
    });
  }

  private editLockDisplayName({ lockInfo, params }: DeviceName) {
    const { categoryLvL2Name: category, D1Lock } = lockInfo;
    if (category === Smartlock || category === SmartDoor) {
      this.send(deviceName, (name) =>
        D1Lock
          ? SmartLockLocalController.getInstance().setLockDisplayName(this, params.lockSn, name)
          : LocalManagerController.getInstance().setLockDisplayName(this, lockInfo, name),
      );
    } else if (category === Sanitizer) {
      this.send(deviceName, (name) => {
        const sanitizers = SanitizerLocalController.getInstance();
        sanitizers.setDeviceDisplayName(this, params.lockSn, lockInfo.deviceModel, name);
      });
    }
  }

  private editLockUserDisplayName({ lockInfo, params }: LockUserName) {
    this.send(nickname, (name) =>
      LocalManagerController.getInstance().setLockUserDisplayName(
        this,
        lockInfo,
        params.userName,
        name,
      ),
    );
  }

  private editLockLocalUserName({ lockInfo, params }: LockLocalUserName) {
    this.send(nameOnLock, (name) => {
      this.pageView.showHUDLoading({ delay: 0 });
      const locks = GeneralLocalManagerController.getInstance();
      locks.editLockLocalUserName(this, lockInfo, params.userId, name);
    });
  }

  private send(rules: NameRules, request: (name: string) => void) {
    const name = this.newTextValue;
    const complaint = complaintAbout(name, rules);
    if (complaint) {
      this.showTip ||= complaint === rules.invalid;
      this.pageView.showHUDMessage(strings(complaint));
    } else {
      this.sentName = name;
      request(name);
    }
  }

  private editSuccess() {
    this.naming.getNewValue?.(this.sentName);
    this.pageView.goBack();
  }

  override superOnError(failure: BaseException) {
    super.superOnError(failure);
    if (Number(failure.code) === BaseException.ERR_HTTP_SERVER_DEVICE_OFFLINE) {
      this.pageView.showHUDMessage(strings('editInfoPage.deviceOfflineTip'));
    }
  }
}
