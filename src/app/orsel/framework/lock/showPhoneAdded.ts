import type { CardDeviceInfoModel } from '@orsel/devices/CardDeviceInfoModel';
import type { JsonObject } from '@orsel/foundation/utils/parseJsonObject';
import { generalLocks } from '@orsel/generallock/GeneralLocalManagerController';
import { strings } from '@orsel/i18n/strings';
import type { BaseComponent } from '../BaseComponent';

/**
 * A lock has taken somebody's phone number, or has refused it for a wrong password. `signName`: in whose
 * name its new user is written to, if in any.
 */
export function showPhoneAdded(
  page: BaseComponent,
  card: CardDeviceInfoModel,
  outcome: JsonObject,
  signName?: string,
): void {
  const { result, phoneNumber: added } = outcome;
  const phoneNumber = String(added);
  if (Number(result) !== 0) {
    page.showAlert({
      headerTitle: strings('lockUserListPage.shareFailTitle'),
      content: strings('lockUserListPage.shareFailContent', {
        phoneNumber,
        passwordTitle: strings(
          card.supportRemoteDualPwd
            ? 'lockUserListPage.admin_and_user_password_title'
            : 'lockUserListPage.user_password_title',
        ),
      }),
      confirmBtnTxt: strings('common.IKnowTxt'),
    });
    return;
  }
  const names = { phoneNumber, lockName: card.name };
  const about = { ...names, appName: strings('common.appName') };
  const message = signName
    ? strings('lockUserListPage.shareContentText', { ...about, signName })
    : strings('lockUserListPage.shareContentTextNoSign', about);
  page.showAlert({
    headerTitle: strings('lockUserListPage.shareSuccessTitle'),
    content: strings('lockUserListPage.shareSuccessContent', names),
    canBtnTxt: strings('common.cancelTxt'),
    confirmBtnTxt: strings('lockUserListPage.shareSuccessBtnTitle'),
    confirmBtnOnPress: () => generalLocks().shareToSystem({ type: 'Message', message }),
  });
}
