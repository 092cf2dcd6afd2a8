import type { PendingUserChange } from '@orsel/cloud/api/responses/generalLock';
import type { CardDeviceInfoModel } from '@orsel/devices/CardDeviceInfoModel';
import { getLocalizedField } from '@orsel/devices/profiles/getLocalizedField';
import { activityIcons } from '@orsel/foundation/constants/activityIcons';
import { records } from '@orsel/foundation/constants/records';
import { strings } from '@orsel/i18n/strings';
import { TEMP_PASSWORD_USER } from '@orsel/lockfamilies/texts/unlockRecords';
import type { ListedUser } from '@orsel/lockfamilies/tolvin/users';
import type { UnlockData } from '../types';
import type { AuthKeyInfo, RecordTextKey, UnlockSummary } from './DeviceDynamicRecord';

const { UNLOCK_KEY_TYPE: key, UNLOCK_KEY_OPT_TYPE: operationType } = records;
const { GENERAL_DEVICE_DYNAMIC_ICON_TYPE: icon } = activityIcons;

type Method = readonly [title: RecordTextKey, icon: number];

const methods: Readonly<Record<number, Method | undefined>> = {
  [key.BLE_KEY]: ['lockDynamicPage.unlockMethodBluetoothKeyTitle', icon.bleUnlock],
  [key.REMOTE_UNLOCK]: ['lockDynamicPage.unlockMethodPhoneRemoteTitle', icon.remoteUnlock],
  [key.FACE_KEY]: ['lockDynamicPage.unlockMethodFaceTitle', icon.faceUnlock],
  [key.HUAWEI_KEY]: ['lockDynamicPage.unlockMethodHuaweiWalletTitle', icon.huaWeiUnlock],
  [key.IC_KEY]: ['lockDynamicPage.unlockMethodWearTitle', icon.wearUnlock],
  [key.V_CARD_KEY]: ['lockDynamicPage.unlockMethodVcardTitle', icon.VCardUnlock],
};

/** Ways to open the door by hand or with a mechanical key. The lock doesn't know who did it. */
const manualMethods: Readonly<Record<number, Method | undefined>> = {
  [key.Electronic_door_unlock_EVENT]: [
    'lockDynamicPage.unlockMethodIndoorElectronicTitle',
    icon.electronicUnlock,
  ],
  [key.mechanical_key_unlock_EVENT]: [
    'lockDynamicPage.unlockMethodMechanicalTitle',
    icon.mechKeyUnlock,
  ],
  [key.OPENED_DOOR]: ['lockDynamicPage.unlockMethodDoorOpenTitle', icon.openedDoor],
  [key.INDOOR_MECHANICAL_KEY_UNLOCK_EVENT]: [
    'lockDynamicPage.doorLockIndoorMechanicalUnlockTitle',
    icon.mechKeyUnlock,
  ],
  [key.OUTDOOR_MECHANICAL_KEY_UNLOCK_EVENT]: [
    'lockDynamicPage.doorLockOutdoorMechanicalUnlockTitle',
    icon.mechKeyUnlock,
  ],
};

const unknown: Method = ['lockDynamicPage.unlockMethodDefaultTitle', icon.bleUnlock];

/** THREAT events: the user silently reported a threat with a special finger, palm or password. */
function getMethod({ keyType, optType }: UnlockData, card: CardDeviceInfoModel): Method {
  switch (keyType) {
    case key.IOS_BLE_KEY:
    case key.ANDROID_BLE_KEY:
    case key.UNKNOWN_KEY:
      return optType === operationType.NORMAL
        ? ['lockDynamicPage.unlockMethodPhoneBluetoothTitle', icon.bleUnlock]
        : ['lockDynamicPage.unlockMethodPhoneRemoteTitle', icon.remoteUnlock];
    case key.FINGER_KEY: {
      const isThreat = optType === operationType.FINGER_THREAT_UNLOCK_EVENT;
      if (card.supportFingerVeinKey) {
        return isThreat
          ? ['lockDynamicPage.unlockMethodVeinThreatTitle', icon.fingerVeinThreatUnlock]
          : ['lockDynamicPage.unlockMethodVeinTitle', icon.fingerVeinUnlock];
      }
      return isThreat
        ? ['lockDynamicPage.unlockMethodFingerThreatTitle', icon.fingerThreatUnlock]
        : ['lockDynamicPage.unlockMethodFingerTitle', icon.fingerUnlock];
    }
    case key.PWD_KEY:
      return optType === operationType.PASSWORD_THREAT_UNLOCK_EVENT
        ? ['lockDynamicPage.unlockMethodPasswordThreatTitle', icon.passwordThreatUnlock]
        : ['lockDynamicPage.unlockMethodPasswordTitle', icon.pwdUnlock];
    case key.PALM_KEY:
      return optType === operationType.PALM_THREAT_UNLOCK_EVENT
        ? ['lockDynamicPage.unlockMethodPalmThreatTitle', icon.palmThreatUnlock]
        : ['lockDynamicPage.unlockMethodPalmTitle', icon.palmUnlock];
    default:
      return methods[keyType] ?? unknown;
  }
}

/** Describes how the door was opened, and by whom. */
export function getDisplayUnlockType(data: UnlockData, card: CardDeviceInfoModel): UnlockSummary {
  const { keyType, optType, localUserId, localUserName, userNickname } = data;
  const createSummary = ([title, iconType]: Method, name: string) => ({
    title: strings(title),
    name,
    iconType,
    type: 0, // an unlock
    keyType,
    optType,
  });
  if (keyType === key.PWD_KEY && localUserId === TEMP_PASSWORD_USER) {
    const visitor = strings('lockDynamicPage.unlockMethodTempPasswordUserNameTitle');
    return createSummary(
      ['lockDynamicPage.unlockMethodTempPasswordTitle', icon.otpUnlock],
      visitor,
    );
  }
  const manualMethod = manualMethods[keyType];
  return manualMethod
    ? createSummary(manualMethod, '')
    : createSummary(getMethod(data, card), localUserName || userNickname || '');
}

/**
 * The users of a BJ6 lock, and the pending assignments of its building keys. Records only contain the users'
 * IDs, so the names come from here.
 */
export interface KeyHolders {
  readonly users: readonly ListedUser[];
  readonly pending: readonly PendingUserChange[];
}

/** `identityId` of a key that isn't assigned to a lock user. The field may also be missing. */
const UNASSIGNED_ID = 254;

/** Like `getDisplayUnlockType`, but also describes building keys. */
export function getBJ6DisplayUnlockType(
  data: UnlockData,
  card: CardDeviceInfoModel,
  { users, pending }: KeyHolders,
): UnlockSummary {
  const summary = getDisplayUnlockType(data, card);
  const { authType, masterUid, identityId } = data;
  if (authType === undefined) {
    return summary;
  }
  const title = strings('lockDynamicPage.noTypeUnlockTitle', {
    name: authTypeName(card, authType),
  });
  const name = buildingKeyName(card, data);
  if (identityId !== undefined && identityId !== '' && Number(identityId) !== UNASSIGNED_ID) {
    const holder = users.find(({ id }) => id === Number(identityId));
    return { ...summary, title, name: holder?.userName ?? name };
  }
  const isBinding = pending.some((assignment) => assignment.masterUid === masterUid);
  const authKeyInfo: AuthKeyInfo = { masterUid, authType, isBinding };
  return { ...summary, title, name, authKeyInfo };
}

function authTypeName(card: CardDeviceInfoModel, authType: number | undefined): string {
  const match = card.supportBJ6AuthTypeList.find((type) => type.authType === authType);
  return (match && getLocalizedField(match, 'name')) ?? '';
}

export const buildingKeyName = (
  card: CardDeviceInfoModel,
  { authType, masterUid = '' }: Pick<UnlockData, 'authType' | 'masterUid'>,
): string => `${authTypeName(card, authType)} ${masterUid}`;
