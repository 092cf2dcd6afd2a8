/*
 * Failures while adding a lock are turned into texts for the user. One function chooses a popup
 * for the few errors that need one, another gives a message only for requests that got no answer,
 * and the last finds a text for every SMS failure, using the second as part of its fallback.
 */
import { isUnanswered } from '@orsel/cloud/rest/requestFailures';
import { CONSTANT } from '@orsel/foundation/constants/CONSTANT';
import { DomainType } from '@orsel/foundation/constants/DomainType';
import { BaseException } from '@orsel/foundation/errors/BaseException';
import type { WarnPopupOptions } from '@orsel/framework/dialogs/WarnPopup';
import { strings } from '@orsel/i18n/strings';

/**
 * Returns the popup that explains why a lock wasn't added. Undefined for errors that are only shown as a
 * toast.
 */
export function bindErrorPopup({ requestType, code }: BaseException): WarnPopupOptions | undefined {
  const headerTitle = strings('common.tipTxt');
  // The app itself detects this error. `requestType` is then the reason, not the failed operation.
  if (requestType === DomainType.GENERAL_LOCK_LOCAL_SEND_BIND_INFO_ALREADY_BIND) {
    // Same text as for the server's error below, but without a header title.
    return { content: strings('bindScanQRLockResultPage.repeatAddTitle') };
  }
  if (code === BaseException.ERR_HTTP_SERVER_DATA_EXIST) {
    return { headerTitle, content: strings('bindScanQRLockResultPage.repeatAddTitle') };
  }
  // Any other code gives undefined, which leaves the error to the toast.
  return code === BaseException.ERR_DEVICE_NOT_ACTIVATED
    ? { headerTitle, content: strings('bindScanQRLockResultPage.deviceNotActiveTitle') }
    : undefined;
}

/**
 * Undefined means that the server did answer, so the caller must choose its own text.
 */
export const networkErrorMessage = (failure: BaseException): string | undefined =>
  isUnanswered(failure) ? failure.displayMessage : undefined;

export function smsErrorMessage(failure: BaseException): string {
  switch (failure.code) {
    case BaseException.ERROR_HTTP_SMS_BIND_PHONE_NOT_REGISTER: {
      const { APP_NAME: appName } = CONSTANT.APP_DEVELOPER;
      return strings('bindScanQRLockResultPage.phoneNumberNotRegisterTitle', { appName });
    }
    case BaseException.ERROR_HTTP_SMS_BIND_PHONE_CODE_EXPIRE:
      return strings('bindScanQRLockResultPage.qrCodeExpiredTitle');
    case BaseException.ERROR_TYPE_SMS_BIND_PHONE_ALREADY:
      return strings('bindScanQRLockResultPage.repeatAddTitle');
    case BaseException.ERROR_HTTP_SEND_CODE_ERROR_OFTEN:
      return strings('bindScanQRLockResultPage.sendCodeFrequentlyTitle');
    default:
      // A connection problem is more useful to the user than the general text, so it comes first.
      // The general text also covers a failure without a display message.
      return (
        networkErrorMessage(failure) ?? strings('bindScanQRLockResultPage.sendCodeFailedTitle')
      );
  }
}
