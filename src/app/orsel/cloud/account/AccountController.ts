import { DomainType } from '@orsel/foundation/constants/DomainType';
import { EventType } from '@orsel/foundation/constants/EventType';
import type { BaseException } from '@orsel/foundation/errors/BaseException';
import { BaseController } from '@orsel/foundation/results/BaseController';
import { queued } from '@orsel/foundation/results/queued';
import { Config } from '@orsel/foundation/session/Config';
import type { CaptchaResult } from '../api/captchaFields';
import { OrselAPI } from '../api/OrselAPI';
import { reportErrorLog } from '../errorlog/errorLogReport';
import { removeFilesOnSignOut } from './accountFiles';
import { Messaging, type MessagingService } from './Messaging';
import {
  downloadAvatar,
  type LockIdentifiers,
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
  withdrawConsent,
} from './session';
import { AccountLookup } from './signin/AccountLookup';
import { isLockOut } from './signin/lockOut';
import { login } from './signin/login';
import { signInPhoneNumber } from './signin/reviewAccount';
import { getVerifyCode } from './signin/verifyCode';
import { startSDK } from './startSDK';
import { setUserInfo } from './userRecord';

/** The signed-in account: how the user gets in and out, and what can be changed about them. */
export class AccountController extends BaseController {
  private found = new AccountLookup();
  /** The request for a code that is under way, or was the last. */
  private pendingCodeRequest: Promise<unknown> = Promise.resolve();
  private readonly messaging = new Messaging();

  constructor() {
    super();
    removeFilesOnSignOut();
  }

  /** Whoever can't sign in for no known reason gets help sooner when the log is there. */
  protected override toFailure(type: number, fault: unknown): BaseException {
    const failure = super.toFailure(type, fault);
    if (!isLockOut(fault)) {
      reportErrorLog(failure);
    }
    return failure;
  }

  // The session

  /** At start: true when the user is still signed in. */
  isLogin() {
    return this.run(DomainType.ACCOUNT_IS_LOGIN, isLogin);
  }

  /** On every touch: true when the one before was too long ago, which ends the session. */
  checkSessionTimeout() {
    return this.run(DomainType.ACCOUNT_CONTROL_LOGOUT_AUTO, checkSessionTimeout);
  }

  /** False when the user has to sign in to get their key back. */
  checkKeyLabelState() {
    return this.run(DomainType.ACCOUNT_CHECK_KEY_LABEL_STATUS_ACCOUNT, checkKeyLabelState);
  }

  @queued()
  logout() {
    return this.run(DomainType.ACCOUNT_LOGOUT, logout);
  }

  @queued()
  withdrawConsent() {
    return this.run(DomainType.ACCOUNT_LOGOUT, withdrawConsent);
  }

  // Signing in

  getLastAccount() {
    return this.run(DomainType.ACCOUNT_GET_LAST_ACCOUNT, getLastAccount);
  }

  /** Once the user has agreed to the terms. */
  initSDK() {
    return this.run(DomainType.ACCOUNT_CONTROL_INIT_SDK, () => {
      startSDK();
      return true;
    });
  }

  getLoginCaptchaConfig(phoneNumber: string, countryCode: string) {
    return this.run(DomainType.ACCOUNT_GET_LOGIN_CAPTCHA_CONFIG, () =>
      OrselAPI.GET_LOGIN_CAPTCHA_CONFIG({ phoneNumber, countryCode }),
    );
  }

  getVerifyCode(account: string, countryCode: string, captchaResult: CaptchaResult | null = null) {
    const found = new AccountLookup();
    this.found = found;
    const answer = this.run(DomainType.ACCOUNT_CONTROL_GET_CODE, () =>
      getVerifyCode(signInPhoneNumber(account, countryCode), captchaResult, found),
    );
    this.pendingCodeRequest = answer;
    return answer;
  }

  /**
   * Goes by what the last `getVerifyCode` finds; the SMS may be here before its answer. `isWanted` is asked
   * once, before anybody is signed in on this phone; gives nothing when it says no. Two first sign-ins side by
   * side would make two keys.
   */
  @queued()
  login(account: string, code: string, countryCode: string, shouldContinue?: () => boolean) {
    return this.run(DomainType.ACCOUNT_CONTROL_LOGIN, async () => {
      await this.pendingCodeRequest;
      const number = signInPhoneNumber(account, countryCode);
      const answer = await login(number, code, this.found, shouldContinue);
      if (answer) {
        this.found = new AccountLookup();
      }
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

  @queued()
  setUserNickname(nickname: string) {
    return this.run(DomainType.SET_USER_NICKNAME, () => setUserNickname(nickname));
  }

  /** The picture is Base64, here and in the next. Both report its new address. */
  @queued()
  updateAvatar(fileName: string, picture: string) {
    return this.run(DomainType.ACCOUNT_UPDATE_AVATAR, () => updateAvatar(fileName, picture));
  }

  @queued()
  updateLockUserAvatar(
    fileName: string,
    lock: LockIdentifiers,
    lockUserName: string,
    picture: string,
  ) {
    const { EVENT_TYPE_ON_UPDATE_LOCK_USER_SUCCESS: lockUsers } = EventType;
    return this.runAndEmit(DomainType.ACCOUNT_UPDATE_LOCK_USER_AVATAR, lockUsers, () =>
      updateLockUserAvatar(fileName, lock, lockUserName, picture),
    );
  }

  /** Gives the local copy, or nothing when the picture can't be had. */
  downloadAvatar(url: string) {
    return this.run(DomainType.ACCOUNT_CONTROL_DOWNLOAD_AVATAR, () => downloadAvatar(url));
  }

  // A new phone number, in three steps; the first one gives the `secretCode`

  getChangePhoneNumberVerifyCode(phoneNumber: string, countryCode: string) {
    return this.run(
      DomainType.ACCOUNT_CHANGE_PHONENUMBER_GET_CODE,
      async () =>
        (await OrselAPI.CHANGE_PHONENUMBER_AUTHENTICATE_CODE({ phoneNumber, countryCode })).data,
    );
  }

  checkChangePhoneNumberVerifyCode(
    phoneNumber: string,
    countryCode: string,
    code: string,
    secretCode: string,
  ) {
    const proved = { phoneNumber, countryCode, code, secretCode };
    return this.run(DomainType.ACCOUNT_CHANGE_PHONENUMBER_CHECK_CODE, () =>
      OrselAPI.CHECK_CHANGE_PHONENUMBER_AUTHENTICATE_CODE(proved),
    );
  }

  @queued()
  changePhoneNumber(phoneNumber: string, countryCode: string, code: string, secretCode: string) {
    return this.run(DomainType.ACCOUNT_CHANGE_PHONENUMBER, () =>
      changePhoneNumber({ phoneNumber, countryCode, code, secretCode }),
    );
  }

  // Deleting the account

  /** 0: the user gets a code with which they can do it. -1: devices are still bound. */
  revokeAccountReq() {
    return this.run(DomainType.ACCOUNT_CONTROL_REVOKE_ACCOUNT_REQ, revokeAccountReq);
  }

  @queued()
  revokeAccount(smsCode: string) {
    return this.run(DomainType.ACCOUNT_CONTROL_REVOKE_ACCOUNT, () => revokeAccount(smsCode));
  }

  // Messaging

  mqttLogin(service: MessagingService) {
    return this.run(DomainType.ACCOUNT_CONTROL_MQTT_LOGIN, () => this.messaging.login(service));
  }

  /** Nothing happens, and nothing is reported, when `mqttLogin` is called within the delay (ms). */
  mqttLogoutWithDelay(service: MessagingService, delay = 0) {
    return this.run(DomainType.ACCOUNT_CONTROL_MQTT_LOGOUT, () =>
      this.messaging.logout(service, delay),
    );
  }
}

export const accounts = () => AccountController.getInstance();
