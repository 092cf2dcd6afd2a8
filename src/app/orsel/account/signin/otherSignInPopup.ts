import { timestampToDate } from '@orsel/foundation/utils/DateTimeUtils';
import type { WarnPopupOptions } from '@orsel/framework/dialogs/WarnPopup';
import type { OtherSignIn } from '@orsel/framework/routes';
import { strings } from '@orsel/i18n/strings';

/** Why the user has been signed out. */
export const otherSignInPopup = ({ timestamp, phoneModel }: OtherSignIn): WarnPopupOptions => ({
  headerTitle: strings('common.tipTxt'),
  content: strings('common.exceptionLogoutPopContentV2', {
    time: timestampToDate(timestamp ?? Date.now()),
    phoneModel: phoneModel || strings('common.otherDeviceTitle'),
  }),
  confirmBtnTxt: strings('common.confirmTxt'),
});
