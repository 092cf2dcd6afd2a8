import { accounts } from '@orsel/cloud/account/AccountController';
import type { CaptchaResult } from '@orsel/cloud/api/captchaFields';
import type { BasePageStore } from '@orsel/framework/BasePageStore';
import { strings } from '@orsel/i18n/strings';
import { actionBound, observable } from 'mobx';

/** By which the user proves to be a person before an SMS goes out. */
export class Captcha {
  /** The one on show; empty when there is none. */
  @observable accessor id = '';
  private end: (result?: CaptchaResult) => void = () => undefined;

  constructor(private readonly store: BasePageStore) {}

  /** Gives nothing when the user has left it, or when it failed and they have read why. */
  async solve(phone: string, countryCode: string): Promise<CaptchaResult | undefined> {
    const asking = accounts().getLoginCaptchaConfig(phone, countryCode);
    const outcome = new Promise<CaptchaResult | undefined>((end) => {
      this.end = end;
    });
    await this.store.showLoadingWhile(
      this.store.request(asking, {
        onSuccess: ({ data }) => (data?.captchaId ? this.show(data.captchaId) : this.fail()),
        // What the failure itself has to say helps more, and has been said.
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
    this.end(result);
  }

  @actionBound fail(reason?: string): void {
    this.close();
    this.store.pageView.showHUDMessage(reason || strings('errorMessage.captchaVerifyFail'));
  }

  private show(id: string) {
    this.id = id;
  }
}
