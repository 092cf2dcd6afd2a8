import { appWide } from '@orsel/appwide/AppWideController';
import type { UpgradeCheck } from '@orsel/appwide/appUpgrade';
import { type AccountController, accounts } from '@orsel/cloud/account/AccountController';
import type { CaptchaResult } from '@orsel/cloud/api/captchaFields';
import { cards } from '@orsel/devices/CardController';
import type { BaseException } from '@orsel/foundation/errors/BaseException';
import { isFullScreenIPhone } from '@orsel/foundation/screen/ScreenUtils';
import { Config } from '@orsel/foundation/session/Config';
import { settings } from '@orsel/foundation/settings';
import { globalSettingDao } from '@orsel/foundation/storage/globalSettingDao';
import { showAppUpgrade } from '@orsel/framework/appversion/appUpgradeCheck';
import { BasePageStore } from '@orsel/framework/BasePageStore';
import { TOAST_DURATION_MS } from '@orsel/framework/hud/toasts';
import { ignoreWhilePending } from '@orsel/framework/ignoreWhilePending';
import { china, defaultCountry } from '@orsel/framework/phonenumber/Country';
import { PhoneNumber } from '@orsel/framework/phonenumber/PhoneNumber';
import { countryOf } from '@orsel/framework/phonenumber/phoneAreData';
import type { ParamsOf } from '@orsel/framework/routes';
import { strings } from '@orsel/i18n/strings';
import { addKeyboardListener } from '@platform/keyboard';
import { actionBound, observable, when } from 'mobx';
import { Captcha } from './captcha/Captcha';
import { failedSignInText } from './failedSignInText';
import { isMalformedPhoneNumber } from './isMalformedPhoneNumber';
import { showOtherSignIns } from './otherSignIns';
import { SmsCode } from './SmsCode';

type LoginMessage =
  'phoneIsEmpty' | 'licenseNotAgree' | 'SMSIsEmpty' | 'SMSSendSuccess' | 'loginSuccess';

export class LoginPageStore extends BasePageStore {
  readonly name = 'LoginPageStore';

  readonly number = new PhoneNumber(this, defaultCountry());
  @observable accessor agreePrivacy = false;
  /** True if the sign-in will restore the user's key on this phone. */
  @observable accessor resetKeyStore: boolean;
  /** True while the keyboard is open, to show a shorter title. */
  @observable accessor hideLogo = false;
  readonly sms = new SmsCode(this);
  readonly captcha = new Captcha(this);
  private isObservingNetwork = false;

  constructor(private readonly params: ParamsOf<'login'>) {
    super();
    this.resetKeyStore = params.resetKeyStore === true;
  }

  override componentWillMount() {
    // Before the user accepts the terms, the app isn't allowed to observe the network.
    super.componentWillMount({ requireNetInfo: false });
    this.checkAPPUpgrade();
    this.preventScreenCapture();
    showOtherSignIns(this, this.params.resetData);
  }

  override componentDidMount() {
    super.componentDidMount();
    this.fillInLastNumber();
    // Larger iPhones have enough space above the keyboard.
    if (!isFullScreenIPhone()) {
      this.addCleanup(addKeyboardListener(this.onKeyboardChange));
    }
  }

  private async fillInLastNumber() {
    const { number } = this;
    const { country: initialCountry } = number;
    const lastCountryCode = await globalSettingDao.getLastCountryCode();
    const onSuccess = (account: string) => {
      number.digits ||= account;
      if (number.digits === account && number.country === initialCountry) {
        // Older versions of the app didn't store the country. Assumes China if the number is valid there.
        number.country =
          countryOf(lastCountryCode) ??
          (isMalformedPhoneNumber(account, china.tel) ? initialCountry : china);
      }
    };
    this.request(accounts().getLastAccount(), { onSuccess, isBackground: true });
  }

  override onConnectivityChange(isConnected: boolean) {
    if (isConnected) {
      this.checkAPPUpgrade();
    }
  }

  private checkAPPUpgrade() {
    const onSuccess = (check?: UpgradeCheck) => showAppUpgrade(this.pageView, check);
    this.request(appWide().checkAPPUpgrade(true), { onSuccess, isBackground: true });
  }

  /** Label of the button that requests the SMS, or the countdown until the next one. */
  get verifyText() {
    return this.sms.getLabelOrCountdown(
      strings('loginPage.getSMS'),
      ` ${strings('loginPage.secondsTxt')}`,
    );
  }

  @actionBound private onKeyboardChange(isOpen: boolean) {
    this.hideLogo = isOpen;
  }

  @actionBound agree(agreePrivacy: boolean) {
    this.agreePrivacy = agreePrivacy;
    if (!agreePrivacy) {
      return;
    }
    if (!this.isObservingNetwork) {
      this.isObservingNetwork = true;
      this.netInfoAddEvent();
    }
    // Third-party SDKs also need the user's consent.
    this.request(accounts().initSDK(), { isBackground: true });
  }

  readonly sendCode = ignoreWhilePending(async () => {
    const { digits, country } = this.number;
    if (!digits || isMalformedPhoneNumber(digits, country.tel)) {
      this.showMessage('phoneIsEmpty');
    } else if (!this.agreePrivacy) {
      this.showMessage('licenseNotAgree');
    } else if (!this.sms.wasSentRecently) {
      const captchaResult = await this.captcha.solve(digits, country.tel);
      if (captchaResult) {
        await this.requestCode(digits, country.tel, captchaResult);
      }
    }
  });

  private requestCode(phone: string, countryCode: string, captchaResult: CaptchaResult) {
    return this.sms.requestCode(
      accounts().getVerifyCode(phone, countryCode, captchaResult),
      ({ restoreUserKey = false }) => {
        this.showMessage('SMSSendSuccess');
        this.resetKeyStore = restoreUserKey;
      },
      (failure) => {
        this.showFailedSignIn(failure);
        // App Store reviewers can't receive an SMS. They sign in with a fixed code.
        if (Config.getInstance().getIsTestAccount()) {
          this.sms.setEnteredCode(settings.reviewLoginCode);
        }
      },
    );
  }

  readonly login = ignoreWhilePending(async () => {
    const { digits, country } = this.number;
    const { enteredCode } = this.sms;
    if (isMalformedPhoneNumber(digits, country.tel)) {
      this.showMessage('phoneIsEmpty');
    } else if (!this.agreePrivacy) {
      this.showMessage('licenseNotAgree');
    } else if (!digits) {
      this.showMessage('phoneIsEmpty');
    } else if (!enteredCode) {
      this.showMessage('SMSIsEmpty');
    } else {
      // Returns false if the user has cancelled the sign-in.
      const shouldContinue = this.pendingTasks.start();
      const signInRequest = accounts().login(digits, enteredCode, country.tel, shouldContinue);
      await this.showLoadingWhile(this.finishLogin(signInRequest), { delay: 0 });
    }
  });

  /** Resolves when the home screen covers this one. Until then the loading indicator blocks the form. */
  private async finishLogin(signInRequest: ReturnType<AccountController['login']>) {
    await this.request(signInRequest, { onFailure: (failure) => this.showFailedSignIn(failure) });
    // `request` also returns undefined if the user cancels after the session was saved, so this checks
    // `signInRequest` itself.
    if (!(await signInRequest).data || this.isUnmounted) {
      return;
    }
    this.showMessage('loginSuccess');
    // Loads the devices while the home screen renders.
    this.pageView.replace('mainPage', { list: cards().fetchDeviceListInStages() });
    await new Promise<void>((resolve) => {
      this.addCleanup(when(() => !this.isFocused, resolve));
      this.addCleanup(resolve);
    });
  }

  private showMessage(text: LoginMessage) {
    this.pageView.showHUDMessage(strings(`loginPage.${text}`));
  }

  /** Replaces the general error that `request` has shown, if there is a more specific one. */
  private showFailedSignIn(failure: BaseException) {
    const text = failedSignInText(failure);
    if (text) {
      this.pageView.showHUDMessage(text, TOAST_DURATION_MS.LONG);
    }
  }
}
