import { accounts } from '@orsel/cloud/account/AccountController';
import type { CaptchaResult } from '@orsel/cloud/api/captchaFields';
import type { BasePageStore } from '@orsel/framework/BasePageStore';
import { strings } from '@orsel/i18n/strings';
import { actionBound, observable } from 'mobx';

/** The captcha that the user must solve before an SMS is sent. */
export class Captcha {
  /** ID of the visible captcha. Empty if there is none. */
  @observable accessor id = '';
  private resolve: (result?: CaptchaResult) => void = () => undefined;

  constructor(private readonly store: BasePageStore) {}

  /** Shows the captcha. Resolves with undefined after an error, or if the user closes it. */
  async solve(phone: string, countryCode: string): Promise<CaptchaResult | undefined> {
    const configRequest = accounts().getLoginCaptchaConfig(phone, countryCode);
    const outcome = new Promise<CaptchaResult | undefined>((resolve) => {
      this.resolve = resolve;
    });
    await this.store.showLoadingWhile(
      this.store.request(configRequest, {
        onSuccess: ({ data }) => (data?.captchaId ? this.show(data.captchaId) : this.fail()),
        // `request` has already shown the `displayMessage`. If there is none, `fail` shows a message about
        // the captcha.
        onFailure: ({ displayMessage }) => (displayMessage ? this.close() : this.fail()),
      }),
      { delay: 500 },
    );
    if (this.store.hasUserLeft) {
      this.close();
    }
    return outcome;
  }

  @actionBound close(result?: CaptchaResult): void {
    this.id = '';
    this.resolve(result);
  }

  @actionBound fail(reason?: string): void {
    this.close();
    this.store.pageView.showHUDMessage(reason || strings('errorMessage.captchaVerifyFail'));
  }

  private show(id: string) {
    this.id = id;
  }
}
