import type { CardDeviceInfoModel } from '@orsel/devices/CardDeviceInfoModel';
import { activityIcons } from '@orsel/foundation/constants/activityIcons';
import { strings } from '@orsel/i18n/strings';
import { AuthorisationChange, type AuthorisationData } from '../types';
import type { RecordSummary, RecordTextKey } from './DeviceDynamicRecord';
import { buildingKeyName } from './unlockRecords';

const { GENERAL_DEVICE_DYNAMIC_ICON_TYPE: icon } = activityIcons;

interface KeyKind {
  readonly title: RecordTextKey;
  readonly addedIcon: number;
  readonly deletedIcon: number;
}

/** By `keyType`, whose numbers differ from those in unlock records. */
const keyKinds: Readonly<Record<number, KeyKind | undefined>> = {
  0: {
    title: 'lockDynamicPage.authRecordKeyTypeFingerTitle',
    addedIcon: icon.fingerUnlock,
    deletedIcon: icon.del_fingerUnlock,
  },
  1: {
    title: 'lockDynamicPage.authRecordKeyTypePasswordTitle',
    addedIcon: icon.pwdUnlock,
    deletedIcon: icon.del_pwdUnlock,
  },
  2: {
    title: 'lockDynamicPage.authRecordKeyTypeFaceTitle',
    addedIcon: icon.faceUnlock,
    deletedIcon: icon.del_faceUnlock,
  },
  3: {
    title: 'lockDynamicPage.authRecordKeyTypePalmTitle',
    addedIcon: icon.palmUnlock,
    deletedIcon: icon.del_palmUnlock,
  },
  4: {
    title: 'lockDynamicPage.authRecordKeyTypeCardTitle',
    addedIcon: icon.VCardUnlock,
    deletedIcon: icon.del_VCardUnlock,
  },
};

const vein: KeyKind = {
  title: 'lockDynamicPage.authRecordKeyTypeVeinTitle',
  addedIcon: icon.fingerVeinUnlock,
  deletedIcon: icon.del_fingerVeinUnlock,
};

const getKeyKind = (keyType: number | undefined, card: CardDeviceInfoModel) =>
  keyType === 0 && card.supportFingerVeinKey ? vein : keyKinds[keyType ?? Number.NaN];

const withoutActor = (title: string, iconType: number): RecordSummary => ({
  title,
  name: '',
  iconType,
});

export function describeAuthorisation(
  change: number | undefined,
  data: AuthorisationData,
  card: CardDeviceInfoModel,
): RecordSummary | undefined {
  const { userName = '', localUid = '', keyType } = data;
  const byLock = (title: string, iconType: number | undefined) => ({
    title,
    name: strings('lockDynamicPage.lockTitle'),
    iconType,
  });
  const key = getKeyKind(keyType, card);
  const keyName = key ? strings(key.title) : '';
  switch (change) {
    case AuthorisationChange.USER_ADDED:
      return byLock(
        strings('lockDynamicPage.authRecordAddUserTitle', { name: userName }),
        icon.addUser,
      );
    case AuthorisationChange.USER_DELETED:
      return byLock(
        strings('lockDynamicPage.authRecordDeleteUserTitle', { name: userName }),
        icon.del_User,
      );
    case AuthorisationChange.KEY_ADDED:
      return byLock(
        strings('lockDynamicPage.authRecordAddKeyTitle', { userName, keyName }),
        key?.addedIcon,
      );
    case AuthorisationChange.KEY_DELETED:
      return byLock(
        strings('lockDynamicPage.authRecordDeleteKeyTitle', { userName, keyName }),
        key?.deletedIcon,
      );
    case AuthorisationChange.USER_RENAMED:
      return withoutActor(
        strings('lockDynamicPage.authRecordUpdUNameTitle', { localUid }),
        icon.upd_User_name,
      );
    default:
      return buildingKeyRecord(change, data, card);
  }
}

function buildingKeyRecord(
  change: number | undefined,
  data: AuthorisationData,
  card: CardDeviceInfoModel,
): RecordSummary | undefined {
  const { userName = '', oldUserName } = data;
  const name = buildingKeyName(card, data);
  const keyAndUser = { authName: name, userName };
  switch (change) {
    case AuthorisationChange.BUILDING_KEY_ADDED:
      return withoutActor(
        userName
          ? strings('lockDynamicPage.addBJ6AuthWithUserTitle', keyAndUser)
          : strings('lockDynamicPage.addBJ6AuthTitle', { name }),
        icon.addUser,
      );
    case AuthorisationChange.BUILDING_KEY_DELETED:
      return withoutActor(
        userName
          ? strings('lockDynamicPage.deleteBJ6AuthWithUserTitle', keyAndUser)
          : strings('lockDynamicPage.deleteBJ6AuthTitle', { name }),
        icon.del_User,
      );
    case AuthorisationChange.BUILDING_KEY_ASSIGNED:
      return withoutActor(
        userName
          ? strings('lockDynamicPage.bindBJ6AuthWithUserTitle', keyAndUser)
          : strings('lockDynamicPage.bindBJ6AuthTitle', { name }),
        icon.upd_User_name,
      );
    case AuthorisationChange.BUILDING_KEY_REASSIGNED:
      return withoutActor(
        userName && oldUserName
          ? strings('lockDynamicPage.bj6ChangeUserWithUserTitle', { ...keyAndUser, oldUserName })
          : strings('lockDynamicPage.bj6ChangeUserTitle', { name }),
        icon.upd_User_name,
      );
    default:
      return undefined;
  }
}
