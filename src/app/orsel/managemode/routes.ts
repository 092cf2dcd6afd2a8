import type { DeviceProfile } from '@orsel/devices/profiles/DeviceProfile';
import type { CardKeyKind } from '@orsel/devices/profiles/UIProfile';
import type { SelectedKeyKind } from '@orsel/lockchannel/keyKinds';
import type { LockKeyRecord } from '@orsel/lockchannel/records/LockKeyRecord';
import type { LockUserRecord } from '@orsel/lockchannel/records/LockUserRecord';

/** The keys of a user that one screen lists. */
export type KeyType = 'finger' | 'phone' | 'card';

/** A key that is about to be added. */
interface NewKey {
  lockUser: LockUserRecord;
  /** The kind of card, as the lock's profile offers it. */
  authKeyModel?: CardKeyKind;
  /** What the user reads: "指纹", "标准 IC 卡". */
  keyTypeName: string;
}

/** A key that the lock has. */
interface StoredKey {
  userInfo: LockUserRecord;
  keyInfo: LockKeyRecord;
  keyType: KeyType;
}

type NameChange =
  | { type: 'user'; userInfo: LockUserRecord }
  /** `keys`: those whose names are taken. */
  | ({ type: 'key'; keys: readonly LockKeyRecord[] } & Omit<StoredKey, 'userInfo'>);

/** What the lock does to its firmware while nobody can manage it. */
export type FirmwareAction = 'restore' | 'upgrade' | 'update';

/**
 * What the screens are opened with on which a lock is managed at the door. What the lock has told of
 * itself is in `BleMessageController`, and its records are the same objects everywhere: a change shows
 * on all screens without being handed back.
 */
declare module '@orsel/framework/routes' {
  interface RouteParams {
    cardManageHomePage: { deviceProfile?: DeviceProfile };
    manageHome: { deviceProfile?: DeviceProfile };
    lockUpgradeRecovery: { action: FirmwareAction };
    /** Without `hasBack` the lock has no management password yet, and is to get one. */
    setAdminPwd: { hasBack: boolean };

    // Users
    unlockPage: { supportWearKey: boolean };
    lockManageLockUserDetail: { userInfo: LockUserRecord };
    lockManageLockUserInfo: { userInfo: LockUserRecord };
    lockManageKeyList: { userInfo: LockUserRecord; keyType: KeyType };
    lockManageLockKeyDetail: StoredKey & { keys: readonly LockKeyRecord[] };
    lockManageFingerDetail: StoredKey;
    lockManageChangeName: NameChange;
    /** `nextAction`: one of ADD_LOCK_USER_NEXT_ACTION_…. */
    lockManageAddLockUser: { nextAction: number; authType?: SelectedKeyKind } & Partial<
      Omit<NewKey, 'lockUser'>
    >;

    // Keys
    selectAddCardKey: { lockUser?: LockUserRecord };
    selectAddKeyUser:
      | ({ authType: SelectedKeyKind } & Partial<Omit<NewKey, 'lockUser'>>)
      /** The key goes to another user, whom `passbackUser` gets. */
      | { keyInfo: LockKeyRecord; passbackUser: (user: LockUserRecord) => void };
    authKey: NewKey & { authType: SelectedKeyKind };
    authKeyResult: { authType: SelectedKeyKind; keyTypeName: string };
    authHuaWeiKeyGuideAndroid: NewKey;
    authHuaWeiKeyGuideiOS: NewKey;
    /** `tellChanged` is called when the user has another password than before. */
    pwdSet: { lockUser: LockUserRecord; updatePwd?: boolean; onChanged?: () => void };
    lockManagePasswordDetail: { userInfo: LockUserRecord };

    // This phone becomes a key, before the lock can be managed.
    selectUser: { deviceProfile?: DeviceProfile };
    addAuthPhoneUser: { deviceProfile?: DeviceProfile };
    authPhone: { lockUser: LockUserRecord; deviceProfile?: DeviceProfile };
    /** `retCode`: how the lock has taken this phone; 181 when it was a key of it before. */
    authPhoneResult: { retCode: number; deviceProfile?: DeviceProfile };
  }
}
