import { activityIcons } from '@orsel/foundation/constants/activityIcons';
import { strings } from '@orsel/i18n/strings';
import type { ManagementData } from '../types';
import type { RecordSummary } from './DeviceDynamicRecord';

const { GENERAL_DEVICE_DYNAMIC_ICON_TYPE: icon } = activityIcons;
const WRONG_PASSWORD = 446;

export const outcomeText = (result: number) =>
  result === 0 ? strings('lockDynamicPage.successTitle') : strings('lockDynamicPage.failTitle');

const outcomeWithReason = (result: number) =>
  result === WRONG_PASSWORD
    ? outcomeText(result) + strings('lockDynamicPage.remoteAddPhoneFailedPasswordErrorTitle')
    : outcomeText(result);

const changed =
  (iconType: number, title: (data: ManagementData) => string, ending = outcomeWithReason) =>
  (data: ManagementData): RecordSummary => ({
    title: title(data) + ending(data.result),
    name: data.handlerType === 1 ? strings('lockDynamicPage.lockTitle') : (data.userNickname ?? ''),
    iconType,
  });

const keyOf = ({ tgtOwnerName = '', targetName = '' }: ManagementData) => ({
  userName: tgtOwnerName,
  keyName: targetName,
});

/** Who may use the lock, and with what: changed from afar. By the type of the record. */
export const managementRecords = {
  5: changed(
    icon.disableUser,
    ({ targetName: userName = '' }) => strings('lockDynamicPage.disableUserTitle', { userName }),
    outcomeText,
  ),
  6: changed(
    icon.enableUser,
    ({ targetName: userName = '' }) => strings('lockDynamicPage.enableUserTitle', { userName }),
    outcomeText,
  ),
  7: changed(
    icon.disableKey,
    (data) => strings('lockDynamicPage.disableUserKeyTitle', keyOf(data)),
    outcomeText,
  ),
  8: changed(
    icon.enableKey,
    (data) => strings('lockDynamicPage.enableUserKeyTitle', keyOf(data)),
    outcomeText,
  ),
  9: changed(icon.remoteAddPhone, ({ targetName: phone = '' }) =>
    strings('lockDynamicPage.remoteAddPhoneTitle', { phone }),
  ),
  10: changed(icon.remoteDeletePhone, ({ targetName: phone = '' }) =>
    strings('lockDynamicPage.remoteDeletePhoneTitle', { phone }),
  ),
  11: changed(icon.remoteAddPwd, () => strings('lockDynamicPage.remoteAddPasswordTitle')),
  12: changed(icon.remoteChangePwd, () => strings('lockDynamicPage.remoteModifyPasswordTitle')),
  13: changed(icon.remoteDeletePwd, () => strings('lockDynamicPage.remoteDeletePasswordTitle')),
};
