/*
 * Decides what a scanned code is and acts on it: a binding URL makes the server send an SMS, a
 * General code opens another screen, and other text gives an error popup. The page watches
 * `smsPhone`, which changes only after the server has accepted the URL.
 */
import { isBindingUrl } from '@orsel/cloud/api/OrselAPI';
import type { DeviceProfile } from '@orsel/devices/profiles/DeviceProfile';
import { CONSTANT } from '@orsel/foundation/constants/CONSTANT';
import { BaseException } from '@orsel/foundation/errors/BaseException';
import { BasePageStore } from '@orsel/framework/BasePageStore';
import { inChinese } from '@orsel/i18n/inChinese';
import { tolvinLocks } from '@orsel/lockfamilies/LocalManagerController';
import { actionBound, observable } from 'mobx';
import { networkErrorMessage } from '../qr/bindErrors';

const { MAGIC_NUM } = CONSTANT.GENERAL_QR_CODE_FORMAT;

/**
 * Keyed by the numeric error code. A code without an entry gives undefined, so that `sendSms` goes
 * on to its more general messages.
 */
const errorTexts: Readonly<Record<number, string | undefined>> = {
  [BaseException.ERROR_HTTP_SMS_BIND_PHONE_NOT_REGISTER]: `此手机号码尚未注册。请先下载安装 "${CONSTANT.APP_DEVELOPER.APP_NAME}" APP，用此手机号注册登录后，方可绑定门锁用户。`,
  [BaseException.ERROR_HTTP_SMS_BIND_PHONE_CODE_EXPIRE]: '二维码已过期，请在门锁上重新生成二维码',
  [BaseException.ERROR_TYPE_SMS_BIND_PHONE_ALREADY]: '此手机号已绑定此门锁，请勿重复绑定',
  [BaseException.ERROR_HTTP_SEND_CODE_ERROR_OFTEN]: '短信验证码发送频繁，请 30 秒后重试',
};

export class BondJ2LockPageStore extends BasePageStore {
  readonly name = 'BondJ2LockPageStore';
  /** Last digits of the phone number that received the SMS. Undefined until the SMS is sent. */
  @observable accessor smsPhone: string | undefined;

  constructor(readonly deviceProfile: DeviceProfile | undefined) {
    super();
  }

  /** Handles a scanned code: sends the SMS, or opens the result screen for a General lock. */
  @actionBound parseScanCode(code: string): void {
    const { deviceProfile } = this;
    // A binding URL needs no profile. A General code counts only if a model was chosen, because
    // the result screen takes its profile; otherwise it ends at the popup.
    if (isBindingUrl(code)) {
      this.sendSms(code);
    } else if (deviceProfile && code.startsWith(MAGIC_NUM)) {
      this.pageView.navigate('bindGeneralLockResultPage', { deviceProfile, QRResult: code });
    } else {
      this.showPopup('请扫描正确的二维码');
    }
  }

  private sendSms(url: string) {
    return this.showLoadingWhile(
      this.request(tolvinLocks().sendBindJ2SMS(url), {
        onSuccess: (phone) => {
          // The empty string keeps the value defined if the server names no phone, because the
          // page shows its notice for everything except undefined.
          this.smsPhone = phone ?? '';
        },
        // The messages go from specific to general. A code that isn't numeric becomes `NaN`, finds
        // no entry and so falls through to the network message or the last text.
        onFailure: (failure) =>
          this.showPopup(
            errorTexts[Number(failure.code)] ??
              networkErrorMessage(failure) ??
              '服务器短信验证码发送失败，请联系客服',
          ),
      }),
      { delay: 0 },
    );
  }

  private showPopup(content: string) {
    this.pageView.showWarnPopup({ content, confirmBtnTxt: inChinese.confirm });
  }
}
