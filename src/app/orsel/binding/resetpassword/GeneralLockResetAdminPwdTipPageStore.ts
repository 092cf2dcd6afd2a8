/*
 * The text of a lock's QR code is exchanged for the code that resets its administrator password.
 * The request starts on mount, under a loading indicator that takes the user back if dismissed.
 * Success fills the one observable that the page renders, while failure leaves it undefined and
 * opens a popup that leads back.
 */
import { DomainType } from '@orsel/foundation/constants/DomainType';
import type { BaseException } from '@orsel/foundation/errors/BaseException';
import { BasePageStore } from '@orsel/framework/BasePageStore';
import { showPopupAndGoBack } from '@orsel/framework/dialogs/showPopupAndGoBack';
import { generalLocks } from '@orsel/generallock/GeneralLocalManagerController';
import { strings } from '@orsel/i18n/strings';
import { actionBound, observableRef } from 'mobx';

const {
  GENERAL_LOCK_LOCAL_RESET_ADMIN_PWD_ERROR_DEVICE_IS_NULL: NO_SUCH_LOCK,
  GENERAL_LOCK_LOCAL_RESET_ADMIN_PWD_ERROR_MANAGER_NOT_CURRENT_USER: NOT_ADMINISTRATOR,
} = DomainType;

interface Result {
  readonly lockName: string | undefined;
  readonly checkCode: string;
  /** In minutes. */
  readonly expireTime: number;
}

export class GeneralLockResetAdminPwdTipPageStore extends BasePageStore {
  readonly name = 'GeneralLockResetAdminPwdTipPageStore';
  /**
   * Only the reference is observed, so a new result must replace the whole object. Changing a
   * field in place wouldn't update the page.
   */
  @observableRef accessor result: Result | undefined;

  constructor(private readonly payload: string) {
    super();
  }

  override componentDidMount(): void {
    this.preventScreenCapture();
    const request = generalLocks().getResetAdminPwdData(this.payload);
    this.showLoadingWhile(
      this.request(request, {
        onSuccess: ({ lockInfo, code, expireTime }) => {
          // Groups of three digits.
          const checkCode = code.replace(/.{1,3}/gs, '$&  ');
          // For the code 3141592, `checkCode` is 314, 159 and 2 with two spaces after each group,
          // including the last. The page's left padding relies on these final spaces.
          this.result = { lockName: lockInfo.nickname, checkCode, expireTime };
        },
        onFailure: this.showError,
      }),
      { onDismiss: () => this.pageView.goBack() },
    );
  }

  /**
   * Bound, because the method is passed as a bare `onFailure` callback.
   */
  @actionBound private showError({ requestType }: BaseException) {
    showPopupAndGoBack(this.pageView, {
      headerTitle: strings('common.tipTxt'),
      content: strings(`generalLockResetAdminPwdTipPage.${errorTextKey(requestType)}`),
      confirmBtnTxt: strings('common.backTxt'),
    });
  }
}

/** For errors that the app itself detects, `requestType` is the reason, not the failed operation. */
function errorTextKey(requestType: number | undefined) {
  switch (requestType) {
    case NO_SUCH_LOCK:
      return 'resetFailedDeviceIsNullTip';
    case NOT_ADMINISTRATOR:
      return 'resetFailedNotAdminTip';
    default:
      // Also covers an undefined `requestType` and failed operations, such as data that can't be
      // decrypted.
      return 'resetFailedTip';
  }
}
