import { accounts } from '@orsel/cloud/account/AccountController';
import { EventType } from '@orsel/foundation/constants/EventType';
import { Config } from '@orsel/foundation/session/Config';
import { BasePageStore } from '@orsel/framework/BasePageStore';
import { oneAtATime } from '@orsel/framework/oneAtATime';
import { type Country, defaultCountry } from '@orsel/framework/phonenumber/Country';
import { actionBound, observable, observableRef } from 'mobx';
import { SmsCode } from '../signin/SmsCode';

/** First the user proves that the current number is theirs, then the new one. */
export class ChangePhoneNumberPageStore extends BasePageStore {
  readonly name = 'ChangePhoneNumberPageStore';

  /** The new number. */
  @observable accessor phone = '';
  @observableRef accessor selectCountry: Country = defaultCountry();
  readonly sms = new SmsCode(this);
  /** Came with the last code and goes back with what the user types. */
  private secretCode = '';

  constructor(readonly isOriginalPhoneNumber: boolean) {
    super();
  }

  override componentWillMount() {
    super.componentWillMount();
    this.addListener(EventType.EVENT_TYPE_ON_SELECT_COUNTRY, (country) => {
      this.selectCountry = country ?? this.selectCountry;
    });
  }

  get account() {
    return Config.getInstance().getAccount();
  }

  get verifyText() {
    return this.sms.caption('获取验证码', '秒');
  }

  @actionBound changePhone(phone: string) {
    this.phone = phone;
  }

  readonly getVerifyCode = oneAtATime(async () => {
    const { account, phone, isOriginalPhoneNumber } = this;
    const number = isOriginalPhoneNumber ? account : phone;
    if (!isOriginalPhoneNumber && phone === account) {
      this.pageView.showHUDMessage('请输入不同的手机号');
    } else if (!number) {
      this.pageView.showHUDMessage('请输入手机号');
    } else if (!this.sms.isSent) {
      const controller = accounts();
      await this.sms.ask(
        controller.getChangePhoneNumberVerifyCode(number, this.selectCountry.tel),
        ({ secretCode }) => {
          this.pageView.showHUDMessage('验证码已发送');
          this.secretCode = secretCode;
        },
      );
    }
  });

  readonly checkVerifyCode = oneAtATime(() => {
    const { account, selectCountry, sms, secretCode } = this;
    const controller = accounts();
    return this.whileLoading(
      this.request(
        controller.checkChangePhoneNumberVerifyCode(
          account,
          selectCountry.tel,
          sms.typed,
          secretCode,
        ),
        {
          take: () =>
            this.pageView.replace('confirmChangePhoneNumber', { isOriginalPhoneNumber: false }),
        },
      ),
    );
  });

  readonly confirmChangePhoneNumber = oneAtATime(async () => {
    const { account, phone, sms } = this;
    if (!phone || phone === account) {
      this.pageView.showHUDMessage('请输入正确的手机号');
    } else if (!sms.typed) {
      this.pageView.showHUDMessage('请输入验证码');
    } else {
      await this.whileLoading(this.change());
    }
  });

  private change() {
    const { phone, selectCountry, sms, secretCode } = this;
    const controller = accounts();
    return this.request(
      controller.changePhoneNumber(phone, selectCountry.tel, sms.typed, secretCode),
      {
        take: () => {
          this.pageView.showHUDMessage('修改成功');
          this.pageView.goBack();
        },
        onFailure: ({ displayMessage }) =>
          this.pageView.showHUDMessage([displayMessage, '修改失败'].filter(Boolean).join('\n')),
      },
    );
  }
}
