import { DomainType } from '@orsel/foundation/constants/DomainType';
import { errorHandlerInstance } from '@orsel/foundation/errors/ErrorHandler';
import { BaseController } from '@orsel/foundation/results/BaseController';
import type { Receiver } from '@orsel/foundation/results/Receiver';
import { Config } from '@orsel/foundation/session/Config';
import type { CaptchaResult } from '../api/captchaPass';
import { OrselAPI } from '../api/OrselAPI';
import { reportErrorLog } from '../errorlog/errorLogReport';
import { Messaging, type MessagingService } from './Messaging';
import {
  downloadAvatar,
  type LockOfUser,
  updateAvatar,
  updateLockUserAvatar,
} from './profile/avatar';
import { changePhoneNumber } from './profile/changePhoneNumber';
import { setUserNickname } from './profile/nickname';
import { revokeAccount, revokeAccountReq } from './profile/revokeAccount';
import {
  checkKeyLabelState,
  checkSessionTimeout,
  getLastAccount,
  isLogin,
  logout,
} from './session';
import { isLockOut } from './signin/lockOut';
import { login } from './signin/login';
import { numberSigningIn } from './signin/reviewAccount';
import { AccountFound, getVerifyCode } from './signin/verifyCode';
import { startSDK } from './startSDK';
import { setUserInfo } from './userRecord';

/** The signed-in account: how the user gets in and out, and what can be changed about them. */
export class AccountController extends BaseController {
  private found = new AccountFound();
  private readonly messaging = new Messaging();

  /** Whoever can't sign in for no known reason gets help sooner when the log is there. */
  protected override fail(type: number, failure: unknown, to: Receiver, data?: unknown) {
    super.fail(type, failure, to, data);
    if (!isLockOut(failure)) {
      reportErrorLog(errorHandlerInstance._handleError(type, failure));
    }
  }

  // The session

  /** At start: true when the user is still signed in. */
  isLogin(to: Receiver) {
    return this.report(DomainType.ACCOUNT_IS_LOGIN, to, isLogin);
  }

  /** On every touch: true when the one before was too long ago, which ends the session. */
  checkSessionTimeout(to: Receiver) {
    return this.report(DomainType.ACCOUNT_CONTROL_LOGOUT_AUTO, to, checkSessionTimeout);
  }

  /** False when the user has to sign in to get their key back. */
  checkKeyLabelState(to: Receiver) {
    return this.report(DomainType.ACCOUNT_CHECK_KEY_LABEL_STATUS_ACCOUNT, to, checkKeyLabelState);
  }

  logout(to: Receiver) {
    return this.report(DomainType.ACCOUNT_LOGOUT, to, logout);
  }

  // Signing in

  getLastAccount(to: Receiver) {
    return this.report(DomainType.ACCOUNT_GET_LAST_ACCOUNT, to, getLastAccount);
  }

  /** Once the user has agreed to the terms. */
  initSDK(to: Receiver) {
    return this.report(DomainType.ACCOUNT_CONTROL_INIT_SDK, to, () => {
      startSDK();
      return true;
    });
  }

  getLoginCaptchaConfig(to: Receiver, phoneNumber: string, countryCode: string) {
    return this.report(DomainType.ACCOUNT_GET_LOGIN_CAPTCHA_CONFIG, to, () =>
      OrselAPI.GET_LOGIN_CAPTCHA_CONFIG({ phoneNumber, countryCode }),
    );
  }

  /** `data.restoreUserKey` of the answer: the code will bring the user's key to this phone. */
  getVerifyCode(
    to: Receiver,
    account: string,
    countryCode: string,
    captchaResult: CaptchaResult | null = null,
  ) {
    const found = new AccountFound();
    this.found = found;
    return this.report(DomainType.ACCOUNT_CONTROL_GET_CODE, to, () =>
      getVerifyCode(numberSigningIn(account, countryCode), captchaResult, found),
    );
  }

  /** Goes by what the last `getVerifyCode` found. */
  login(to: Receiver, account: string, code: string, countryCode: string) {
    return this.report(DomainType.ACCOUNT_CONTROL_LOGIN, to, async () => {
      const answer = await login(numberSigningIn(account, countryCode), code, this.found);
      this.found = new AccountFound();
      return answer;
    });
  }

  // The profile

  /** Once the new user has been asked for a name. */
  setNewUserFalse() {
    const user = Config.getInstance().getUserInfo();
    if (user) {
      setUserInfo({ ...user, newUser: false });
    }
  }

  setUserNickname(to: Receiver, nickname: string) {
    return this.report(DomainType.SET_USER_NICKNAME, to, () => setUserNickname(nickname));
  }

  /** The picture is Base64, here and in the next. Both report its new address. */
  updateAvatar(to: Receiver, fileName: string, picture: string) {
    return this.report(DomainType.ACCOUNT_UPDATE_AVATAR, to, () => updateAvatar(fileName, picture));
  }

  updateLockUserAvatar(
    to: Receiver,
    fileName: string,
    lock: LockOfUser,
    lockUserName: string,
    picture: string,
  ) {
    return this.report(DomainType.ACCOUNT_UPDATE_LOCK_USER_AVATAR, to, () =>
      updateLockUserAvatar(fileName, lock, lockUserName, picture),
    );
  }

  /** Reports the local copy, or nothing when the picture can't be had. */
  async downloadAvatar(to: Receiver, url: string) {
    const type = DomainType.ACCOUNT_CONTROL_DOWNLOAD_AVATAR;
    try {
      const file = await downloadAvatar(url);
      if (file) {
        this.finish(type, file, to);
      }
    } catch (failure) {
      this.fail(type, failure, to);
    }
  }

  // A new phone number, in three steps; the first one's answer has the `secretCode`

  getChangePhoneNumberVerifyCode(to: Receiver, phoneNumber: string, countryCode: string) {
    return this.report(DomainType.ACCOUNT_CHANGE_PHONENUMBER_GET_CODE, to, () =>
      OrselAPI.CHANGE_PHONENUMBER_AUTHENTICATE_CODE({ phoneNumber, countryCode }),
    );
  }

  checkChangePhoneNumberVerifyCode(
    to: Receiver,
    phoneNumber: string,
    countryCode: string,
    code: string,
    secretCode: string,
  ) {
    const proved = { phoneNumber, countryCode, code, secretCode };
    return this.report(DomainType.ACCOUNT_CHANGE_PHONENUMBER_CHECK_CODE, to, () =>
      OrselAPI.CHECK_CHANGE_PHONENUMBER_AUTHENTICATE_CODE(proved),
    );
  }

  changePhoneNumber(
    to: Receiver,
    phoneNumber: string,
    countryCode: string,
    code: string,
    secretCode: string,
  ) {
    return this.report(DomainType.ACCOUNT_CHANGE_PHONENUMBER, to, () =>
      changePhoneNumber({ phoneNumber, countryCode, code, secretCode }),
    );
  }

  // Deleting the account

  /** 0: the user gets a code with which they can do it. -1: devices are still bound. */
  revokeAccountReq(to: Receiver) {
    return this.report(DomainType.ACCOUNT_CONTROL_REVOKE_ACCOUNT_REQ, to, revokeAccountReq);
  }

  revokeAccount(to: Receiver, smsCode: string) {
    return this.report(DomainType.ACCOUNT_CONTROL_REVOKE_ACCOUNT, to, () => revokeAccount(smsCode));
  }

  // Messaging

  mqttLogin(to: Receiver, service: MessagingService) {
    return this.report(DomainType.ACCOUNT_CONTROL_MQTT_LOGIN, to, () =>
      this.messaging.login(service),
    );
  }

  /** Nothing happens, and nothing is reported, when `mqttLogin` is called within the delay (ms). */
  mqttLogoutWithDelay(to: Receiver, service: MessagingService, delay = 0) {
    return this.report(DomainType.ACCOUNT_CONTROL_MQTT_LOGOUT, to, () =>
      this.messaging.logout(service, delay),
    );
  }
}
