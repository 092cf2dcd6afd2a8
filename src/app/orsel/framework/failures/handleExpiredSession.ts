import { parseNoticeData } from '@orsel/cloud/push/parseNoticeData';
import { CONSTANT } from '@orsel/foundation/constants/CONSTANT';
import { Config } from '@orsel/foundation/session/Config';
import type { NoticeData } from '@orsel/foundation/session/NoticeData';
import type { BaseComponent } from '../BaseComponent';
import type { OtherSignIn } from '../routes';

/**
 * The cloud no longer takes the session. When the user has just tapped a notification that tells why,
 * namely a sign-in on another phone, the login screen says so.
 */
export function handleExpiredSession(pageView: BaseComponent): void {
  const config = Config.getInstance();
  const notice = config.getNoticeData();
  if (notice?.type === undefined) {
    pageView.sessionExpireToLoginPage();
    return;
  }
  config.clearNoticeData();
  pageView.otherLogin(otherSignInFromNotice(notice) ?? null);
}

/** Nothing when the notification is about something else; null when it doesn't say more. */
export const otherSignInFromNotice = (notice: NoticeData): OtherSignIn | null | undefined =>
  Number(notice.type) === CONSTANT.HOME_NOTIFY_TYPE_ACCOUNT_KICKED_OFFLINE
    ? parseNoticeData(notice)
    : undefined;
