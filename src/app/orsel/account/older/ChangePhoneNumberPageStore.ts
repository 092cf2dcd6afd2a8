/*
 * Requests an SMS code for a phone number and then uses it, to prove the current number or to set
 * a new one. getVerifyCode comes first, because its reply carries a secretCode that has to go back
 * to the cloud with the code the user typed. The first step then replaces its page with the
 * second, whose new store starts without a code. The second step submits the change and goes back.
 */
import { accounts } from '@orsel/cloud/account/AccountController';
import { Config } from '@orsel/foundation/session/Config';
import { BasePageStore } from '@orsel/framework/BasePageStore';
import { ignoreWhilePending } from '@orsel/framework/ignoreWhilePending';
import { PhoneNumber } from '@orsel/framework/phonenumber/PhoneNumber';
import { SmsCode } from '../signin/SmsCode';

/** Verifies the current phone number in the first step, and the new one in the second. */
export class ChangePhoneNumberPageStore extends BasePageStore {
  readonly name = 'ChangePhoneNumberPageStore';

  /** The new number. Its country is also used for the current number. */
  readonly number = new PhoneNumber(this);
  readonly sms = new SmsCode(this);
  /**
   * Empty until a code has been requested, then replaced by each successful request, so it belongs
   * to the latest one.
   */
  private secretCode = '';

  constructor(readonly isOriginalPhoneNumber: boolean) {
    super();
  }

  /** The current phone number. */
  get account() {
    // Read from Config at each access, so it follows a change of the stored account.
    return Config.getInstance().getAccount();
  }

  /** Label of the button that requests the SMS, or the countdown until the next one. */
  get verifyText() {
    return this.sms.getLabelOrCountdown('获取验证码', '秒');
  }

  /**
   * Sends the code to the account's number in the first step and to the typed number in the
   * second. With account 13800000001, typing the same digits in the second step is refused here
   * without a request, and so is an empty number. While a code was sent recently, a press does
   * nothing.
   */
  readonly getVerifyCode = ignoreWhilePending(async () => {
    const { account, isOriginalPhoneNumber } = this;
    const { digits, country } = this.number;
    const recipient = isOriginalPhoneNumber ? account : digits;
    if (!isOriginalPhoneNumber && digits === account) {
      this.pageView.showHUDMessage('请输入不同的手机号');
    } else if (!recipient) {
      this.pageView.showHUDMessage('请输入手机号');
    } else if (!this.sms.wasSentRecently) {
      await this.sms.requestCode(
        accounts().getChangePhoneNumberVerifyCode(recipient, country.tel),
        ({ secretCode }) => {
          this.pageView.showHUDMessage('验证码已发送');
          this.secretCode = secretCode;
        },
      );
    }
  });

  readonly checkVerifyCode = ignoreWhilePending(() => {
    const { account, number, sms, secretCode } = this;
    return this.showLoadingWhile(
      this.request(
        accounts().checkChangePhoneNumberVerifyCode(
          account,
          number.country.tel,
          sms.enteredCode,
          secretCode,
        ),
        {
          // Replacing the page means that going back from the second step doesn't return to the
          // finished first one.
          onSuccess: () =>
            this.pageView.replace('confirmChangePhoneNumber', { isOriginalPhoneNumber: false }),
        },
      ),
    );
  });

  readonly confirmChangePhoneNumber = ignoreWhilePending(async () => {
    const { account, sms, secretCode } = this;
    const { digits, country } = this.number;
    // The number is compared again, because it can be edited after the code was requested.
    if (!digits || digits === account) {
      this.pageView.showHUDMessage('请输入正确的手机号');
    } else if (!sms.enteredCode) {
      this.pageView.showHUDMessage('请输入验证码');
    } else {
      const successMessage = '修改成功';
      await this.submitChange(
        accounts().changePhoneNumber(digits, country.tel, sms.enteredCode, secretCode),
        {
          messageIfUserLeft: successMessage,
          onSuccess: () => {
            this.pageView.showHUDMessage(successMessage);
            this.pageView.goBack();
          },
          // The reason comes first, if there is one: "reason\n修改失败". Without a displayMessage,
          // filter drops the gap and 修改失败 stands alone.
          onFailure: ({ displayMessage }) =>
            this.pageView.showHUDMessage([displayMessage, '修改失败'].filter(Boolean).join('\n')),
        },
      );
    }
  });
}
