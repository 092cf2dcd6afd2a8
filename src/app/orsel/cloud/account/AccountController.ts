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
import { login } from './signin/login';
import { getSignInPhoneNumber } from './signin/reviewAccount';
import { SignInProgress } from './signin/SignInProgress';
import { isSignInLimitError } from './signin/signInLimit';
import { getVerifyCode } from './signin/verifyCode';
import { startSDK } from './startSDK';
import { setUserInfo } from './userRecord';

/** The signed-in account: sign-in, session, profile and deletion. */
export class AccountController extends BaseController {
  private signInProgress = new SignInProgress();
  private pendingCodeRequest: Promise<unknown> = Promise.resolve();
  private readonly messaging = new Messaging();

  constructor() {
    super();
    removeFilesOnSignOut();
  }

  /** Also uploads the log, except after repeated failed sign-ins. */
  protected override toFailure(type: number, fault: unknown): BaseException {
    const failure = super.toFailure(type, fault);
    if (!isSignInLimitError(fault)) {
      reportErrorLog(failure);
    }
    return failure;
  }

  // Session

  /** For the app start: checks whether the last user is still signed in, and loads their data. */
  isLogin() {
    return this.run(DomainType.ACCOUNT_IS_LOGIN, isLogin);
  }

  /** Resolves to true if the user was idle for too long. The session in the cloud has then ended. */
  checkSessionTimeout() {
    return this.run(DomainType.ACCOUNT_CONTROL_LOGOUT_AUTO, checkSessionTimeout);
  }

  /** Resolves to true if the user's key is still usable on this phone. */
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

  // Sign-in

  getLastAccount() {
    return this.run(DomainType.ACCOUNT_GET_LAST_ACCOUNT, getLastAccount);
  }

  /** Starts the log collector and the push service, which require the user's consent. */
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

  /** Requests an SMS code for signing in. */
  getVerifyCode(account: string, countryCode: string, captchaResult: CaptchaResult | null = null) {
    const progress = new SignInProgress();
    this.signInProgress = progress;
    const operation = this.run(DomainType.ACCOUNT_CONTROL_GET_CODE, () =>
      getVerifyCode(getSignInPhoneNumber(account, countryCode), captchaResult, progress),
    );
    this.pendingCodeRequest = operation;
    return operation;
  }

  /** `shouldContinue` returns false if the user has cancelled in the meantime. */
  @queued()
  login(account: string, code: string, countryCode: string, shouldContinue?: () => boolean) {
    return this.run(DomainType.ACCOUNT_CONTROL_LOGIN, async () => {
      // The SMS may arrive before the response to its request, which contains the secret code.
      await this.pendingCodeRequest;
      const number = getSignInPhoneNumber(account, countryCode);
      const response = await login(number, code, this.signInProgress, shouldContinue);
      if (response) {
        this.signInProgress = new SignInProgress();
      }
      return response;
    });
  }

  // Profile

  /** Prevents the screen for the name and picture of a new user from opening again. */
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

  /** `picture` is Base64, here and in `updateLockUserAvatar`. */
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
    const { EVENT_TYPE_ON_UPDATE_LOCK_USER_SUCCESS: event } = EventType;
    return this.runAndEmit(DomainType.ACCOUNT_UPDATE_LOCK_USER_AVATAR, event, () =>
      updateLockUserAvatar(fileName, lock, lockUserName, picture),
    );
  }

  downloadAvatar(url: string) {
    return this.run(DomainType.ACCOUNT_CONTROL_DOWNLOAD_AVATAR, () => downloadAvatar(url));
  }

  // Change of the phone number, in three steps. The first step returns the `secretCode` for the other two.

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
    const request = { phoneNumber, countryCode, code, secretCode };
    return this.run(DomainType.ACCOUNT_CHANGE_PHONENUMBER_CHECK_CODE, () =>
      OrselAPI.CHECK_CHANGE_PHONENUMBER_AUTHENTICATE_CODE(request),
    );
  }

  @queued()
  changePhoneNumber(phoneNumber: string, countryCode: string, code: string, secretCode: string) {
    return this.run(DomainType.ACCOUNT_CHANGE_PHONENUMBER, () =>
      changePhoneNumber({ phoneNumber, countryCode, code, secretCode }),
    );
  }

  // Account deletion

  /** Resolves to 0 if the user receives an SMS code for the deletion, or to -1 if the account has devices. */
  revokeAccountReq() {
    return this.run(DomainType.ACCOUNT_CONTROL_REVOKE_ACCOUNT_REQ, revokeAccountReq);
  }

  /** Deletes the account. */
  @queued()
  revokeAccount(smsCode: string) {
    return this.run(DomainType.ACCOUNT_CONTROL_REVOKE_ACCOUNT, () => revokeAccount(smsCode));
  }

  // MQTT

  mqttLogin(service: MessagingService) {
    return this.run(DomainType.ACCOUNT_CONTROL_MQTT_LOGIN, () => this.messaging.login(service));
  }

  /** Disconnects after `delay` milliseconds. Never settles if `mqttLogin` is called before that. */
  mqttLogoutWithDelay(service: MessagingService, delay = 0) {
    return this.run(DomainType.ACCOUNT_CONTROL_MQTT_LOGOUT, () =>
      this.messaging.logout(service, delay),
    );
  }
}

export const accounts = () => AccountController.getInstance();
