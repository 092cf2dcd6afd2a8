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
import { isInvalidPhoneNumber } from './isInvalidPhoneNumber';
import { lockOutText } from './lockOutText';
import { showOtherSignIns } from './otherSignIns';
import { SmsCode } from './SmsCode';

type LoginMessage =
  'phoneIsEmpty' | 'licenseNotAgree' | 'SMSIsEmpty' | 'SMSSendSuccess' | 'loginSuccess';

export class LoginPageStore extends BasePageStore {
  readonly name = 'LoginPageStore';

  readonly number = new PhoneNumber(this, defaultCountry());
  @observable accessor agreePrivacy = false;
  /** The sign-in brings the user's key to this phone. */
  @observable accessor resetKeyStore: boolean;
  /** The welcome makes room for the keyboard. */
  @observable accessor hideLogo = false;
  readonly sms = new SmsCode(this);
  readonly captcha = new Captcha(this);
  private followsNetwork = false;

  constructor(private readonly params: ParamsOf<'login'>) {
    super();
    this.resetKeyStore = params.resetKeyStore === true;
  }

  override componentWillMount() {
    // The network is followed once the user agrees to the terms.
    super.componentWillMount({ requireNetInfo: false });
    this.checkAPPUpgrade();
    this.preventScreenCapture();
    showOtherSignIns(this, this.params.resetData);
  }

  override componentDidMount() {
    super.componentDidMount();
    this.offerLastNumber();
    // Beside the keyboard, larger iPhones have room for all of it.
    if (!isFullScreenIPhone()) {
      this.untilUnmount(addKeyboardListener(this.makeRoom));
    }
  }

  /** What the user has typed or chosen meanwhile stays. */
  private async offerLastNumber() {
    const { number } = this;
    const { country } = number;
    const tel = await globalSettingDao.getLastCountryCode();
    const onSuccess = (account: string) => {
      number.digits ||= account;
      if (number.digits === account && number.country === country) {
        // An older version didn't keep the country, and the one of the app's language may be another.
        number.country =
          countryOf(tel) ?? (isInvalidPhoneNumber(account, china.tel) ? country : china);
      }
    };
    this.request(accounts().getLastAccount(), { onSuccess, isUserInitiated: false });
  }

  override onConnectivityChange(isConnected: boolean) {
    if (isConnected) {
      this.checkAPPUpgrade();
    }
  }

  private checkAPPUpgrade() {
    const tell = (check?: UpgradeCheck) => showAppUpgrade(this.pageView, check);
    this.request(appWide().checkAPPUpgrade(true), { onSuccess: tell, isUserInitiated: false });
  }

  get verifyText() {
    return this.sms.caption(strings('loginPage.getSMS'), ` ${strings('loginPage.secondsTxt')}`);
  }

  @actionBound private makeRoom(forKeyboard: boolean) {
    this.hideLogo = forKeyboard;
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
    this.request(accounts().initSDK(), { isUserInitiated: false });
  }

  readonly sendCode = ignoreWhilePending(async () => {
    const { digits, country } = this.number;
    if (!digits || isInvalidPhoneNumber(digits, country.tel)) {
      this.showMessage('phoneIsEmpty');
    } else if (!this.agreePrivacy) {
      this.showMessage('licenseNotAgree');
    } else if (!this.sms.isSent) {
      const pass = await this.captcha.solve(digits, country.tel);
      if (pass) {
        await this.requestCode(digits, country.tel, pass);
      }
    }
  });

  private requestCode(phone: string, countryCode: string, pass: CaptchaResult) {
    return this.sms.requestCode(
      accounts().getVerifyCode(phone, countryCode, pass),
      ({ restoreUserKey = false }) => {
        this.showMessage('SMSSendSuccess');
        this.resetKeyStore = restoreUserKey;
      },
      (failure) => {
        this.showLockOut(failure);
        if (Config.getInstance().getIsTestAccount()) {
          this.sms.setTyped(settings.reviewLoginCode);
        }
      },
    );
  }

  readonly login = ignoreWhilePending(async () => {
    const { digits, country } = this.number;
    const { typed } = this.sms;
    if (isInvalidPhoneNumber(digits, country.tel)) {
      this.showMessage('phoneIsEmpty');
    } else if (!this.agreePrivacy) {
      this.showMessage('licenseNotAgree');
    } else if (!digits) {
      this.showMessage('phoneIsEmpty');
    } else if (!typed) {
      this.showMessage('SMSIsEmpty');
    } else {
      // Whoever stops waiting stays here, and nobody is signed in behind them.
      const signingIn = accounts().login(digits, typed, country.tel, this.pendingTasks.start());
      await this.showLoadingWhile(this.finishLogin(signingIn), { delay: 0 });
    }
  });

  /** Lasts until the home covers this screen: nobody is to see the form again. */
  private async finishLogin(signingIn: ReturnType<AccountController['login']>) {
    await this.request(signingIn, { onFailure: (failure) => this.showLockOut(failure) });
    // Once signed in, it is too late to stop waiting.
    if (!(await signingIn).data || this.isUnmounted) {
      return;
    }
    this.showMessage('loginSuccess');
    // The cloud looks for the devices while the home is being drawn.
    this.pageView.replace('mainPage', { list: cards().fetchDeviceListInStages() });
    await new Promise<void>((covered) => {
      this.untilUnmount(when(() => !this.isFocused, covered));
      this.untilUnmount(covered);
    });
  }

  private showMessage(text: LoginMessage) {
    this.pageView.showHUDMessage(strings(`loginPage.${text}`));
  }

  private showLockOut(failure: BaseException) {
    const text = lockOutText(failure);
    if (text) {
      this.pageView.showHUDMessage(text, TOAST_DURATION_MS.LONG);
    }
  }
}
