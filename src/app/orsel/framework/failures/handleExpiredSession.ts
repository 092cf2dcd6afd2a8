import { parseNoticeDetails } from '@orsel/cloud/push/parseNoticeDetails';
import { CONSTANT } from '@orsel/foundation/constants/CONSTANT';
import { Config } from '@orsel/foundation/session/Config';
import type { NoticeData } from '@orsel/foundation/session/NoticeData';
import type { BaseComponent } from '../BaseComponent';
import type { OtherSignIn } from '../routes';

/**
 * Opens the login screen because the session has expired. If the user has tapped a notification about a
 * sign-in on another phone, the login screen shows that reason.
 */
export function handleExpiredSession(pageView: BaseComponent): void {
  const config = Config.getInstance();
  const notice = config.getNoticeData();
  if (notice?.type === undefined) {
    pageView.sessionExpireToLoginPage();
    return;
  }
  config.clearNoticeData();
  // With null, the login screen shows no reason.
  pageView.otherLogin(otherSignInFromNotice(notice) ?? null);
}

/** Undefined if the notification is about something else; null if it contains no details. */
export const otherSignInFromNotice = (notice: NoticeData): OtherSignIn | null | undefined =>
  Number(notice.type) === CONSTANT.HOME_NOTIFY_TYPE_ACCOUNT_KICKED_OFFLINE
    ? parseNoticeDetails(notice)
    : undefined;
