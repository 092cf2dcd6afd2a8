import { CONSTANT } from '@orsel/foundation/constants/CONSTANT';
import { Log_W } from '@orsel/foundation/log/Log';
import { Config } from '@orsel/foundation/session/Config';
import type { BaseComponent } from '../BaseComponent';
import type { OtherSignIn } from '../routes';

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
  pageView.otherLogin(isOtherSignIn ? parsed(notice.data) : null);
}

function parsed(data?: string): OtherSignIn | null {
  if (!data) {
    return null;
  }
  try {
    const signIn: unknown = JSON.parse(data);
    return typeof signIn === 'object' ? signIn : null;
  } catch (fault) {
    Log_W('the notification of another sign-in cannot be read', fault);
    return null;
  }
}
