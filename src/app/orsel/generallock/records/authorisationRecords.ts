import type { CardDeviceInfoModel } from '@orsel/devices/CardDeviceInfoModel';
import { activityIcons } from '@orsel/foundation/constants/activityIcons';
import { strings } from '@orsel/i18n/strings';
import type { AuthorisationData } from '../types';
import type { PlainTextKey, RecordSummary } from './DeviceDynamicRecord';
import { buildingKeyName } from './unlockRecords';

const { GENERAL_DEVICE_DYNAMIC_ICON_TYPE: icon } = activityIcons;

interface KeyKind {
  readonly title: PlainTextKey;
  readonly addedIcon: number;
  readonly deletedIcon: number;
}

/** By `keyType`. Unlock records use other numbers for the same kinds of keys. */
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

/**
 * Describes a change of the lock's users or keys. `kind`: the record's `optType` (0 to 4), or 5 to 8 for the
 * record types 24 to 27.
 */
export function describeAuthorisation(
  kind: number | undefined,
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
  switch (kind) {
    case 0:
      return byLock(
        strings('lockDynamicPage.authRecordAddUserTitle', { name: userName }),
        icon.addUser,
      );
    case 1:
      return byLock(
        strings('lockDynamicPage.authRecordDeleteUserTitle', { name: userName }),
        icon.del_User,
      );
    case 2:
      return byLock(
        strings('lockDynamicPage.authRecordAddKeyTitle', { userName, keyName }),
        key?.addedIcon,
      );
    case 3:
      return byLock(
        strings('lockDynamicPage.authRecordDeleteKeyTitle', { userName, keyName }),
        key?.deletedIcon,
      );
    case 4:
      return withoutActor(
        strings('lockDynamicPage.authRecordUpdUNameTitle', { localUid }),
        icon.upd_User_name,
      );
    default:
      return buildingKeyRecord(kind, data, card);
  }
}

function buildingKeyRecord(
  kind: number | undefined,
  data: AuthorisationData,
  card: CardDeviceInfoModel,
): RecordSummary | undefined {
  const { userName = '', oldUserName } = data;
  const name = buildingKeyName(card, data);
  const keyAndUser = { authName: name, userName };
  switch (kind) {
    case 5:
      return withoutActor(
        userName
          ? strings('lockDynamicPage.addBJ6AuthWithUserTitle', keyAndUser)
          : strings('lockDynamicPage.addBJ6AuthTitle', { name }),
        icon.addUser,
      );
    case 6:
      return withoutActor(
        userName
          ? strings('lockDynamicPage.deleteBJ6AuthWithUserTitle', keyAndUser)
          : strings('lockDynamicPage.deleteBJ6AuthTitle', { name }),
        icon.del_User,
      );
    case 7:
      return withoutActor(
        userName
          ? strings('lockDynamicPage.bindBJ6AuthWithUserTitle', keyAndUser)
          : strings('lockDynamicPage.bindBJ6AuthTitle', { name }),
        icon.upd_User_name,
      );
    case 8:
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
