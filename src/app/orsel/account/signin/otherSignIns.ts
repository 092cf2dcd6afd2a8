import { EventType } from '@orsel/foundation/constants/EventType';
import { Config } from '@orsel/foundation/session/Config';
import { timestampToDate } from '@orsel/foundation/utils/DateTimeUtils';
import type { BasePageStore } from '@orsel/framework/BasePageStore';
import { otherSignInFromNotice } from '@orsel/framework/failures/handleExpiredSession';
import type { OtherSignIn } from '@orsel/framework/routes';
import { strings } from '@orsel/i18n/strings';

/** Lets the screen finish its opening animation. */
const POPUP_DELAY_MS = 500;

/** Explains that the user was signed out because another phone has signed in. */
export function showOtherSignIns(store: BasePageStore, details?: OtherSignIn | null): void {
  const showPopup = (signIn: OtherSignIn | null | undefined) => {
    if (signIn) {
      store.runAfter(POPUP_DELAY_MS, () => store.pageView.showWarnPopup(popupFor(signIn)));
    }
  };
  showPopup(details ?? takeStoredSignIn());
  store.addListener(EventType.EVENT_TYPE_ON_NOTICE_HANDLE, (notice) =>
    showPopup(otherSignInFromNotice(notice)),
  );
}

/** Returns a stored notification of another sign-in, and clears it. The home screen handles all others. */
function takeStoredSignIn() {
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
