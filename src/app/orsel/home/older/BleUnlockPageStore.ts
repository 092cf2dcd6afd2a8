/*
 * Keeps the form's text as it was typed and has `tolvinLocks()` turn it into a one-time password.
 * The algorithm is checked first and the digits second, and the first wrong input ends the attempt
 * with a message, before any request is made.
 */
import { isAndroid } from '@orsel/foundation/screen/PlatformUtils';
import { settings } from '@orsel/foundation/settings';
import { BasePageStore } from '@orsel/framework/BasePageStore';
import { tolvinLocks } from '@orsel/lockfamilies/LocalManagerController';
import { actionBound, observable } from 'mobx';

const algorithms: ReadonlySet<string> = new Set(['SHA1', 'SHA256', 'SHA512', 'MD5']);

export class BleUnlockPageStore extends BasePageStore {
  readonly name = 'BleUnlockPageStore';
  @observable accessor otpSecret = settings.otpTestSecret;
  @observable accessor otpAlgorithm = 'SHA256';
  @observable accessor otpDigits = '6';
  @observable accessor otpPwd = '';

  @actionBound write(field: 'otpSecret' | 'otpAlgorithm' | 'otpDigits', text: string): void {
    this[field] = text;
  }

  @actionBound async generateOTPPwd(): Promise<void> {
    // Makes the check ignore case: "sha256" becomes "SHA256", which is in the set and is also the
    // spelling that is passed on.
    const algorithm = this.otpAlgorithm.toUpperCase();
    if (!algorithms.has(algorithm)) {
      this.pageView.showHUDMessage('加密算法输入错误');
      return;
    }
    // The digits remain text while they're edited. After this check `Number` can only give 6, 7 or
    // 8; empty text is refused here instead of becoming 0.
    if (!/^[678]$/.test(this.otpDigits)) {
      this.pageView.showHUDMessage('密码位数输入错误');
      return;
    }
    await this.showLoadingWhile(
      this.request(
        tolvinLocks().generateOTPPwdOld(
          this.otpSecret,
          // Android expects the name of the HMAC, iOS the name of the hash.
          isAndroid() ? `HMAC${algorithm}` : algorithm,
          Number(this.otpDigits),
        ),
        {
          onSuccess: (password) => {
            this.otpPwd = password;
            this.pageView.showHUDMessage(password);
          },
        },
      ),
    );
  }
}
