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

const describeChange =
  (iconType: number, title: (data: ManagementData) => string, getResultText = outcomeWithReason) =>
  (data: ManagementData): RecordSummary => ({
    title: title(data) + getResultText(data.result),
    name: data.handlerType === 1 ? strings('lockDynamicPage.lockTitle') : (data.userNickname ?? ''),
    iconType,
  });

const toUserAndKeyName = ({ tgtOwnerName = '', targetName = '' }: ManagementData) => ({
  userName: tgtOwnerName,
  keyName: targetName,
});

/** Describes remote changes of users, keys, phones and passwords, by the type of the record. */
export const managementRecords = {
  5: describeChange(
    icon.disableUser,
    ({ targetName: userName = '' }) => strings('lockDynamicPage.disableUserTitle', { userName }),
    outcomeText,
  ),
  6: describeChange(
    icon.enableUser,
    ({ targetName: userName = '' }) => strings('lockDynamicPage.enableUserTitle', { userName }),
    outcomeText,
  ),
  7: describeChange(
    icon.disableKey,
    (data) => strings('lockDynamicPage.disableUserKeyTitle', toUserAndKeyName(data)),
    outcomeText,
  ),
  8: describeChange(
    icon.enableKey,
    (data) => strings('lockDynamicPage.enableUserKeyTitle', toUserAndKeyName(data)),
    outcomeText,
  ),
  9: describeChange(icon.remoteAddPhone, ({ targetName: phone = '' }) =>
    strings('lockDynamicPage.remoteAddPhoneTitle', { phone }),
  ),
  10: describeChange(icon.remoteDeletePhone, ({ targetName: phone = '' }) =>
    strings('lockDynamicPage.remoteDeletePhoneTitle', { phone }),
  ),
  11: describeChange(icon.remoteAddPwd, () => strings('lockDynamicPage.remoteAddPasswordTitle')),
  12: describeChange(icon.remoteChangePwd, () =>
    strings('lockDynamicPage.remoteModifyPasswordTitle'),
  ),
  13: describeChange(icon.remoteDeletePwd, () =>
    strings('lockDynamicPage.remoteDeletePasswordTitle'),
  ),
};
