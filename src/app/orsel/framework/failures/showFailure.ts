import { appWide } from '@orsel/appwide/AppWideController';
import { DomainType } from '@orsel/foundation/constants/DomainType';
import { BaseException } from '@orsel/foundation/errors/BaseException';
import type { Outcome } from '@orsel/foundation/results/Outcome';
import { Config } from '@orsel/foundation/session/Config';
import { strings } from '@orsel/i18n/strings';
import type { BaseComponent } from '../BaseComponent';
import { lateToasts } from '../hud/toasts';
import { handleExpiredSession } from './handleExpiredSession';
import { showLockAsleep, showLockOffline } from './keepAlive';

type FailureHandler = (page: BaseComponent, failure: BaseException) => void;

/** Shows a failure as a toast, unless one of the handlers below replaces it. */
export function showFailure(
  page: BaseComponent,
  failure: BaseException,
  shouldSkipToast = false,
): void {
  const { requestType = 0, code } = failure;
  const handler = handlersByCode[Number(code)];
  const shouldSkipGenericText = shouldSkipToast || requestType in handlersByRequest;
  const text =
    failure.displayMessage || (!shouldSkipGenericText && strings('errorMessage.optError'));
  if (handler) {
    handler(page, failure);
  } else if (text && !withoutToast.has(requestType)) {
    if (Config.getInstance().getIsTestAccount()) {
      // App store reviewers use this account. They would consider the message a defect, so the failure is
      // only reported to the developers.
      appWide().testAccountUploadErrorLog();
      return;
    }
    if (!shouldSkipToast) {
      page.showHUDMessage(text);
    }
  }
  handlersByRequest[requestType]?.(page, failure);
}

/**
 * The result to show, or a function that derives it from the response. The function returns undefined if
 * there is nothing to show.
 */
export type MessageIfUserLeft<Data> = string | ((data: Data) => string | undefined);

/** Shows the result of a change after the user has left its screen. */
export function showLateMessage<Data>(
  outcome: Outcome<Data>,
  message: MessageIfUserLeft<Data>,
): void {
  const text = lateMessage(outcome, message);
  if (text) {
    lateToasts.add(outcome, text);
  }
}

function lateMessage<Data>(
  { data, failure }: Outcome<Data>,
  message: MessageIfUserLeft<Data>,
): string | undefined {
  if (failure) {
    // Says that the failure is about an earlier change, because the user may be waiting for another one.
    const end = failure.displayMessage || strings('errorMessage.optError');
    return strings('done.earlier', { end });
  }
  return typeof message === 'string' ? message : message(data);
}

const showWarning = (page: BaseComponent, content?: string) =>
  page.showWarnPopup({
    headerTitle: strings('common.warmTipTxt'),
    content,
    confirmBtnTxt: strings('common.IKnowTxt'),
  });

/** These handlers replace the toast. */
const handlersByCode: Partial<Record<number, FailureHandler>> = {
  [BaseException.ERR_UNTREATED_LOCK_NOTI_COUNT]: (page, failure) =>
    showWarning(page, failure.displayMessage),
  [BaseException.INIT_ECC_KEY_PAIR_ERROR]: (page) => page.toLostKeyAlertPage(),
  [BaseException.ERROR_HTTP_AUTH_EXPIRE]: (page) => handleExpiredSession(page),
};

/** The `data` of a keep-alive failure is the card's `remoteParameterSetVersion`. */
const versionIn = ({ data }: BaseException) => (typeof data === 'number' ? data : undefined);

/**
 * Keyed by `requestType`: the failed operation, or the reason for the failure, such as "keep-alive is off".
 * These handlers run after the toast, and replace only the general text "operation failed".
 */
const handlersByRequest: Partial<Record<number, FailureHandler>> = {
  [DomainType.GENERAL_LOCK_LOCAL_USER_PASSWORD_REMOTE_OPERATING]: (page) =>
    showWarning(page, strings('common.remoteManageExistPopContent')),
  [DomainType.LOCAL_MANAGER_GET_GENERAL_AUTH_DETAIL_NOT_SET_USER_PWD]: (page) =>
    showWarning(page, strings('common.remoteManageNoPwdPopContent')),
  [DomainType.LOCK_NOT_OPEN_KEEPALIVE]: (page, failure) => showLockAsleep(page, versionIn(failure)),
  [DomainType.NOT_OPEN_KEEPALIVE]: (page, failure) => showLockAsleep(page, versionIn(failure)),
  [DomainType.OPEN_KEEPALIVE_NOT_ONLINE]: (page, failure) =>
    showLockOffline(page, versionIn(failure)),
  [DomainType.ACCOUNT_CONTROL_LOGOUT_AUTO]: (page) => page.sessionExpireToLoginPage(),
};

/** Requests without a toast: their screens show the failure themselves, or they run in the background. */
const withoutToast: ReadonlySet<number> = new Set([
  DomainType.LOCAL_MANAGER_SEND_BIND_J2_SMS,
  DomainType.CARD_GET_HOME_DEVICE_LIST,
  DomainType.GET_MY_MESSAGE_LIST,
  DomainType.CARD_GET_ANNOUNCEMENT_LIST,
  DomainType.LOCAL_MANAGER_CHECK_APP_UPGRADE_V2,
  DomainType.LOCAL_MANAGER_CHECK_APP_UPGRADE_POINT,
  DomainType.GENERAL_LOCK_LOCAL_GET_CURRENT_REMOTE_UNLOCK_TASK,
  DomainType.USERS_GET_USER_DETAIL,
]);
