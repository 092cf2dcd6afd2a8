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
import { tellNewerApp } from '@orsel/framework/appversion/appUpgradeCheck';
import { BasePageStore } from '@orsel/framework/BasePageStore';
import { TOAST } from '@orsel/framework/hud/toasts';
import { oneAtATime } from '@orsel/framework/ignoreWhilePending';
import { china, defaultCountry } from '@orsel/framework/phonenumber/Country';
import { PhoneNumber } from '@orsel/framework/phonenumber/PhoneNumber';
import { countryOf } from '@orsel/framework/phonenumber/phoneAreData';
import type { ParamsOf } from '@orsel/framework/routes';
import { strings } from '@orsel/i18n/strings';
import { addKeyboardListener } from '@platform/keyboard';
import { actionBound, observable, when } from 'mobx';
import { Captcha } from './captcha/Captcha';
import { isWrongNumber } from './isInvalidPhoneNumber';
import { lockOutText } from './lockOutText';
import { tellOtherSignIns } from './otherSignIns';
import { SmsCode } from './SmsCode';

type Told = 'phoneIsEmpty' | 'licenseNotAgree' | 'SMSIsEmpty' | 'SMSSendSuccess' | 'loginSuccess';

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
    this.forbidCapture();
    tellOtherSignIns(this, this.params.resetData);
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
    const take = (account: string) => {
      number.digits ||= account;
      if (number.digits === account && number.country === country) {
        // An older version didn't keep the country, and the one of the app's language may be another.
        number.country = countryOf(tel) ?? (isWrongNumber(account, china.tel) ? country : china);
      }
    };
    this.request(accounts().getLastAccount(), { take, isAsked: false });
  }

  override onConnectivityChange(isConnected: boolean) {
    if (isConnected) {
      this.checkAPPUpgrade();
    }
  }

  private checkAPPUpgrade() {
    const tell = (check?: UpgradeCheck) => tellNewerApp(this.pageView, check);
    this.request(appWide().checkAPPUpgrade(true), { take: tell, isAsked: false });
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
    this.request(accounts().initSDK(), { isAsked: false });
  }

  readonly sendCode = oneAtATime(async () => {
    const { digits, country } = this.number;
    if (!digits || isWrongNumber(digits, country.tel)) {
      this.tell('phoneIsEmpty');
    } else if (!this.agreePrivacy) {
      this.tell('licenseNotAgree');
    } else if (!this.sms.isSent) {
      const pass = await this.captcha.solve(digits, country.tel);
      if (pass) {
        await this.requestCode(digits, country.tel, pass);
      }
    }
  });

  private requestCode(phone: string, countryCode: string, pass: CaptchaResult) {
    return this.sms.ask(
      accounts().getVerifyCode(phone, countryCode, pass),
      ({ restoreUserKey = false }) => {
        this.tell('SMSSendSuccess');
        this.resetKeyStore = restoreUserKey;
      },
      (failure) => {
        this.tellLockOut(failure);
        if (Config.getInstance().getIsTestAccount()) {
          this.sms.type(settings.reviewLoginCode);
        }
      },
    );
  }

  readonly login = oneAtATime(async () => {
    const { digits, country } = this.number;
    const { typed } = this.sms;
    if (isWrongNumber(digits, country.tel)) {
      this.tell('phoneIsEmpty');
    } else if (!this.agreePrivacy) {
      this.tell('licenseNotAgree');
    } else if (!digits) {
      this.tell('phoneIsEmpty');
    } else if (!typed) {
      this.tell('SMSIsEmpty');
    } else {
      // Whoever stops waiting stays here, and nobody is signed in behind them.
      const signingIn = accounts().login(digits, typed, country.tel, this.ways.begin());
      await this.whileLoading(this.enter(signingIn), { delay: 0 });
    }
  });

  /** Lasts until the home covers this screen: nobody is to see the form again. */
  private async enter(signingIn: ReturnType<AccountController['login']>) {
    await this.request(signingIn, { onFailure: (failure) => this.tellLockOut(failure) });
    // Once signed in, it is too late to stop waiting.
    if (!(await signingIn).data || this.hasEnded) {
      return;
    }
    this.tell('loginSuccess');
    // The cloud looks for the devices while the home is being drawn.
    this.pageView.replace('mainPage', { list: cards().beginDeviceList() });
    await new Promise<void>((covered) => {
      this.untilUnmount(when(() => !this.isInFront, covered));
      this.untilUnmount(covered);
    });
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
