import { EventType } from '@orsel/foundation/constants/EventType';
import { Config } from '@orsel/foundation/session/Config';
import { timestampToDate } from '@orsel/foundation/utils/DateTimeUtils';
import type { BasePageStore } from '@orsel/framework/BasePageStore';
import { otherSignInFromNotice } from '@orsel/framework/failures/handleExpiredSession';
import type { OtherSignIn } from '@orsel/framework/routes';
import { strings } from '@orsel/i18n/strings';

/** Until the screen stands still. */
const DELAY = 500;

/**
 * Tells why the user has been signed out, when another phone was the reason: `known` by whoever led to
 * the login, or by a notification, which may be tapped long after the cloud has refused the session.
 */
export function showOtherSignIns(store: BasePageStore, known?: OtherSignIn | null): void {
  const tell = (signIn: OtherSignIn | null | undefined) => {
    if (signIn) {
      store.runAfter(DELAY, () => store.pageView.showWarnPopup(popupFor(signIn)));
    }
  };
  tell(known ?? startedByNotice());
  store.addListener(EventType.EVENT_TYPE_ON_NOTICE_HANDLE, (notice) =>
    tell(otherSignInFromNotice(notice)),
  );
}

/** Other notices wait for the home. This one would sign the next user out there. */
function startedByNotice() {
  const config = Config.getInstance();
  const notice = config.getNoticeData();
  const signIn = notice ? otherSignInFromNotice(notice) : undefined;
  if (signIn !== undefined) {
    config.clearNoticeData();
  }
  return signIn;
}

const popupFor = ({ timestamp, phoneModel }: OtherSignIn) => ({
  headerTitle: strings('common.tipTxt'),
  content: strings('common.exceptionLogoutPopContentV2', {
    time: timestampToDate(timestamp ?? Date.now()),
    phoneModel: phoneModel || strings('common.otherDeviceTitle'),
  }),
  confirmBtnTxt: strings('common.confirmTxt'),
});
