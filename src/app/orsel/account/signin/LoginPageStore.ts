import { appWide } from '@orsel/appwide/AppWideController';
import type { UpgradeCheck } from '@orsel/appwide/appUpgrade';
import { type AccountController, accounts } from '@orsel/cloud/account/AccountController';
import type { CaptchaResult } from '@orsel/cloud/api/captchaPass';
import { cards } from '@orsel/devices/CardController';
import { EventType } from '@orsel/foundation/constants/EventType';
import type { BaseException } from '@orsel/foundation/errors/BaseException';
import { isAndroid } from '@orsel/foundation/screen/PlatformUtils';
import { Config } from '@orsel/foundation/session/Config';
import { settings } from '@orsel/foundation/settings';
import { tellNewerApp } from '@orsel/framework/appversion/newerApp';
import { BasePageStore } from '@orsel/framework/BasePageStore';
import { TOAST } from '@orsel/framework/hud/toasts';
import { oneAtATime } from '@orsel/framework/oneAtATime';
import { type Country, china, defaultCountry } from '@orsel/framework/phonenumber/Country';
import type { ParamsOf } from '@orsel/framework/routes';
import { strings } from '@orsel/i18n/strings';
import { addKeyboardListener } from '@platform/keyboard';
import { actionBound, observable, observableRef, when } from 'mobx';
import { Captcha } from './captcha/Captcha';
import { isWrongNumber } from './isWrongNumber';
import { lockOutText } from './lockOutText';
import { tellOtherSignIns } from './otherSignIns';
import { SmsCode } from './SmsCode';

type Told = 'phoneIsEmpty' | 'licenseNotAgree' | 'SMSIsEmpty' | 'SMSSendSuccess' | 'loginSuccess';

export class LoginPageStore extends BasePageStore {
  readonly name = 'LoginPageStore';

  @observable accessor phone = '';
  @observableRef accessor selectCountry: Country = defaultCountry();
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
    this.addListener(EventType.EVENT_TYPE_ON_SELECT_COUNTRY, (country) => {
      this.selectCountry = country ?? this.selectCountry;
    });
    this.checkAPPUpgrade();
    this.forbidCapture();
    tellOtherSignIns(this, this.params.resetData);
  }

  override componentDidMount() {
    super.componentDidMount();
    const take = (account: string) => {
      this.phone ||= account;
      // Their country isn't remembered, and the one of the app's language may be another.
      if (this.phone === account && !isWrongNumber(account, china.tel)) {
        this.selectCountry = china;
      }
    };
    this.request(accounts().getLastAccount(), { take, isAsked: false });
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
    const tell = (check?: UpgradeCheck) => tellNewerApp(this.pageView, check);
    this.request(appWide().checkAPPUpgrade(true), { take: tell, isAsked: false });
  }

  get verifyText() {
    return this.sms.caption(strings('loginPage.getSMS'), ` ${strings('loginPage.secondsTxt')}`);
  }

  @actionBound private makeRoom(forKeyboard: boolean) {
    this.hideLogo = forKeyboard;
  }

  @actionBound changePhone(phone: string) {
    this.phone = phone;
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
    const { phone } = this;
    const { tel } = this.selectCountry;
    if (!phone || isWrongNumber(phone, tel)) {
      this.tell('phoneIsEmpty');
    } else if (!this.agreePrivacy) {
      this.tell('licenseNotAgree');
    } else if (!this.sms.isSent) {
      const pass = await this.captcha.solve(phone, tel);
      if (pass) {
        await this.requestCode(phone, tel, pass);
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

  /** One at a time: two first sign-ins side by side would make two keys. */
  readonly login = oneAtATime(() => this.signIn());

  private async signIn(): Promise<void> {
    const { phone } = this;
    const { typed } = this.sms;
    const { tel } = this.selectCountry;
    if (isWrongNumber(phone, tel)) {
      this.tell('phoneIsEmpty');
    } else if (!this.agreePrivacy) {
      this.tell('licenseNotAgree');
    } else if (!phone) {
      this.tell('phoneIsEmpty');
    } else if (!typed) {
      this.tell('SMSIsEmpty');
    } else {
      const isMeant = () => this.phone === phone && this.sms.typed === typed;
      const endWay = this.ways.begin();
      // Whoever stops waiting stays here, and nobody is signed in behind them.
      const signingIn = accounts().login(phone, typed, tel, () => endWay() && isMeant());
      await this.whileLoading(this.enter(signingIn), { delay: 0 });
      if (!this.isLeft && !isMeant()) {
        // They have pressed again meanwhile, with what stands there now.
        await this.signIn();
      }
    }
  }

  /** Lasts until the home covers this screen: nobody is to see the form again. */
  private async enter(signingIn: ReturnType<AccountController['login']>) {
    await this.request(signingIn, {
      take: (user) => {
        if (user) {
          this.tell('loginSuccess');
          // The cloud looks for the devices while the home is being drawn.
          this.pageView.replace('mainPage', { list: cards().beginDeviceList() });
        }
      },
      onFailure: (failure) => this.tellLockOut(failure),
    });
    if ((await signingIn).data) {
      await new Promise<void>((covered) => {
        this.untilUnmount(when(() => !this.isInFront, covered));
        this.untilUnmount(covered);
      });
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
