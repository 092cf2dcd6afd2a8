import { AccountController } from '@orsel/cloud/account/AccountController';
import type { CaptchaResult } from '@orsel/cloud/api/captchaPass';
import { SystemManager } from '@orsel/cloud/bridges/SystemManager';
import { DomainType } from '@orsel/foundation/constants/DomainType';
import { EventType } from '@orsel/foundation/constants/EventType';
import type { BaseException } from '@orsel/foundation/errors/BaseException';
import { isAndroid } from '@orsel/foundation/screen/PlatformUtils';
import { Config } from '@orsel/foundation/session/Config';
import { settings } from '@orsel/foundation/settings';
import { BasePageStore } from '@orsel/framework/BasePageStore';
import { TOAST } from '@orsel/framework/hud/toasts';
import type { ParamsOf } from '@orsel/framework/routes';
import { strings } from '@orsel/i18n/strings';
import { LocalManagerController } from '@orsel/lockfamilies/LocalManagerController';
import { addKeyboardListener } from '@platform/keyboard';
import { actionBound, observable, observableRef } from 'mobx';
import { type Country, defaultCountry } from '../country/Country';
import { isWrongNumber } from './isWrongNumber';
import { lockOutText } from './lockOutText';
import { otherSignInPopup } from './otherSignInPopup';
import { SmsCountdown } from './SmsCountdown';

/** What the screen reads of the cloud's answers. */
interface CaptchaAnswer {
  data?: { captchaId?: string };
}
interface CodeAnswer {
  data?: { code?: string; restoreUserKey?: boolean };
}

type Told = 'phoneIsEmpty' | 'licenseNotAgree' | 'SMSIsEmpty' | 'SMSSendSuccess' | 'loginSuccess';

export class LoginPageStore extends BasePageStore {
  readonly name = 'LoginPageStore';

  @observable accessor phone = '';
  @observable accessor loginCode = '';
  @observableRef accessor selectCountry: Country = defaultCountry();
  @observable accessor agreePrivacy = false;
  /** The sign-in brings the user's key to this phone. */
  @observable accessor resetKeyStore: boolean;
  /** The welcome makes room for the keyboard. */
  @observable accessor hideLogo = false;
  readonly countdown = new SmsCountdown((milliseconds, work) => this.every(milliseconds, work));

  /** The captcha on show. */
  @observable accessor captchaId = '';
  /** The number that gets the code once the captcha is solved; set as soon as one is asked for. */
  private captchaPhone = '';
  private isSigningIn = false;
  private followsNetwork = false;

  protected override results = {
    [DomainType.ACCOUNT_GET_LAST_ACCOUNT]: (account: string | null) => {
      this.phone ||= account ?? '';
    },
    [DomainType.ACCOUNT_GET_LOGIN_CAPTCHA_CONFIG]: ({ data }: CaptchaAnswer) => {
      if (data?.captchaId) {
        this.captchaId = data.captchaId;
      } else {
        this.onCaptchaError(strings('errorMessage.captchaVerifyFail'));
      }
    },
    [DomainType.ACCOUNT_CONTROL_GET_CODE]: ({ data }: CodeAnswer) => {
      this.tell('SMSSendSuccess');
      this.loginCode = data?.code ?? '';
      this.countdown.start();
      this.resetKeyStore = data?.restoreUserKey === true;
    },
    [DomainType.ACCOUNT_CONTROL_LOGIN]: () => {
      this.tell('loginSuccess');
      this.pageView.replace('mainPage');
    },
  };

  protected override failures = {
    // What the failure itself has to say helps more.
    [DomainType.ACCOUNT_GET_LOGIN_CAPTCHA_CONFIG]: ({ displayMessage }: BaseException) =>
      this.onCaptchaError(displayMessage || strings('errorMessage.captchaVerifyFail')),
    [DomainType.ACCOUNT_CONTROL_GET_CODE]: (failure: BaseException) => {
      this.tellLockOut(failure);
      if (Config.getInstance().getIsTestAccount()) {
        this.loginCode = settings.reviewLoginCode;
      }
    },
    [DomainType.ACCOUNT_CONTROL_LOGIN]: (failure: BaseException) => this.tellLockOut(failure),
  };

  constructor(private readonly params: ParamsOf<'login'>) {
    super();
    this.resetKeyStore = params.resetKeyStore === true;
  }

  override componentWillMount() {
    // The network is followed once the user agrees to the terms.
    super.componentWillMount({ requireNetInfo: false });
    this.addListener(EventType.EVENT_TYPE_ON_SELECT_COUNTRY, (country: Country | null) => {
      this.selectCountry = country ?? this.selectCountry;
    });
    this.checkAPPUpgrade();
    this.forbidScreenshots();
    const { resetData } = this.params;
    if (resetData) {
      this.after(500, () => this.pageView.showWarnPopup(otherSignInPopup(resetData)));
    }
  }

  override componentDidMount() {
    super.componentDidMount();
    AccountController.getInstance().getLastAccount(this);
    if (isAndroid()) {
      this.untilUnmount(addKeyboardListener(this.makeRoom));
    }
  }

  override onConnectivityChange(isConnected: boolean) {
    if (isConnected) {
      this.checkAPPUpgrade();
    }
  }

  private checkAPPUpgrade() {
    LocalManagerController.getInstance().checkAPPUpgrade(this, true);
  }

  private forbidScreenshots() {
    const system = new SystemManager();
    system.enableSecureFlag();
    this.untilUnmount(() => system.disableSecureFlag());
  }

  get verifyText() {
    const seconds = ` ${strings('loginPage.secondsTxt')}`;
    return this.countdown.caption(strings('loginPage.getSMS'), seconds);
  }

  @actionBound private makeRoom(forKeyboard: boolean) {
    this.hideLogo = forKeyboard;
  }

  @actionBound changePhone(phone: string) {
    this.phone = phone;
  }

  @actionBound changeCode(code: string) {
    this.loginCode = code;
  }

  @actionBound agree(agreePrivacy: boolean) {
    this.agreePrivacy = agreePrivacy;
    if (!agreePrivacy) {
      return;
    }
    if (!this.followsNetwork) {
      this.followsNetwork = true;
      this.netInfoAddEvent();
    }
    AccountController.getInstance().initSDK(this);
  }

  @actionBound sendCode() {
    this.getVerifyCode(this.phone);
  }

  /** Without a captcha result the captcha comes first. */
  private getVerifyCode(account: string, captchaResult?: CaptchaResult) {
    const { tel } = this.selectCountry;
    if (!account || isWrongNumber(account, tel)) {
      this.tell('phoneIsEmpty');
    } else if (!this.agreePrivacy) {
      this.tell('licenseNotAgree');
    } else if (captchaResult) {
      this.pageView.showHUDLoading({ delay: 0 });
      AccountController.getInstance().getVerifyCode(this, account, tel, captchaResult);
    } else if (!this.captchaPhone) {
      this.captchaPhone = account;
      this.pageView.showHUDLoading({ delay: 500 });
      AccountController.getInstance().getLoginCaptchaConfig(this, account, tel);
    }
  }

  @actionBound closeCaptchaModal() {
    this.captchaId = '';
    this.captchaPhone = '';
  }

  @actionBound onCaptchaSuccess(result: CaptchaResult) {
    const { captchaPhone } = this;
    this.closeCaptchaModal();
    this.getVerifyCode(captchaPhone, result);
  }

  @actionBound onCaptchaError(message: string) {
    this.closeCaptchaModal();
    this.pageView.showHUDMessage(message);
  }

  @actionBound login() {
    const { phone, loginCode } = this;
    const { tel } = this.selectCountry;
    if (isWrongNumber(phone, tel)) {
      this.tell('phoneIsEmpty');
    } else if (!this.agreePrivacy) {
      this.tell('licenseNotAgree');
    } else if (!phone) {
      this.tell('phoneIsEmpty');
    } else if (!loginCode) {
      this.tell('SMSIsEmpty');
    } else {
      this.pageView.showHUDLoading({ delay: 0 });
      this.signIn(phone, loginCode, tel);
    }
  }

  /** One at a time: two first sign-ins side by side would make two keys. */
  private async signIn(phone: string, code: string, countryCode: string) {
    if (!this.isSigningIn) {
      this.isSigningIn = true;
      await AccountController.getInstance().login(this, phone, code, countryCode);
      this.isSigningIn = false;
    }
  }

  private tell(text: Told) {
    this.pageView.showHUDMessage(strings(`loginPage.${text}`));
  }

  private tellLockOut(failure: BaseException) {
    const text = lockOutText(failure);
    if (text) {
      this.pageView.showHUDMessage(text, TOAST.LONG);
    }
  }
}
