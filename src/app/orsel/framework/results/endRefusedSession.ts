import { noticeRecord } from '@orsel/cloud/push/noticeRecord';
import { CONSTANT } from '@orsel/foundation/constants/CONSTANT';
import { Config } from '@orsel/foundation/session/Config';
import type { BaseComponent } from '../BaseComponent';

/**
 * The cloud no longer takes the session. When the user has just tapped a notification that tells why,
 * namely a sign-in on another phone, the login screen says so.
 */
export function endRefusedSession(pageView: BaseComponent): void {
  const config = Config.getInstance();
  const notice = config.getNoticeData();
  if (notice?.type === undefined) {
    pageView.sessionExpireToLoginPage();
    return;
  }
  const isOtherSignIn = Number(notice.type) === CONSTANT.HOME_NOTIFY_TYPE_ACCOUNT_KICKED_OFFLINE;
  config.clearNoticeData();
  pageView.otherLogin(isOtherSignIn ? noticeRecord(notice) : null);
}
