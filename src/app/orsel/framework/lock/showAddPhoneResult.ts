import type { CardDeviceInfoModel } from '@orsel/devices/CardDeviceInfoModel';
import type { JsonObject } from '@orsel/foundation/utils/parseJsonObject';
import { generalLocks } from '@orsel/generallock/GeneralLocalManagerController';
import { strings } from '@orsel/i18n/strings';
import type { BaseComponent } from '../BaseComponent';

/**
 * Shows whether the lock has accepted a new phone number, and offers to send an invitation. `signName`: the
 * brand name that signs the invitation.
 */
export function showAddPhoneResult(
  page: BaseComponent,
  card: CardDeviceInfoModel,
  outcome: JsonObject,
  signName?: string,
): void {
  const { result, phoneNumber: rawPhoneNumber } = outcome;
  const phoneNumber = String(rawPhoneNumber);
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
  const messageParams = { ...names, appName: strings('common.appName') };
  const message = signName
    ? strings('lockUserListPage.shareContentText', { ...messageParams, signName })
    : strings('lockUserListPage.shareContentTextNoSign', messageParams);
  page.showAlert({
    headerTitle: strings('lockUserListPage.shareSuccessTitle'),
    content: strings('lockUserListPage.shareSuccessContent', names),
    canBtnTxt: strings('common.cancelTxt'),
    confirmBtnTxt: strings('lockUserListPage.shareSuccessBtnTitle'),
    confirmBtnOnPress: () => generalLocks().shareToSystem({ type: 'Message', message }),
  });
}
