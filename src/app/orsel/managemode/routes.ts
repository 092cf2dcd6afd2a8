import type { DeviceProfile } from '@orsel/devices/profiles/DeviceProfile';
import type { CardKeyKind } from '@orsel/devices/profiles/UIProfile';
import type { SelectedKeyKind } from '@orsel/lockchannel/keyKinds';
import type { LockKeyRecord } from '@orsel/lockchannel/records/LockKeyRecord';
import type { LockUserRecord } from '@orsel/lockchannel/records/LockUserRecord';

export type KeyType = 'finger' | 'phone' | 'card';

interface NewKey {
  lockUser: LockUserRecord;
  authKeyModel?: CardKeyKind;
  keyTypeName: string;
}

interface StoredKey {
  userInfo: LockUserRecord;
  keyInfo: LockKeyRecord;
  keyType: KeyType;
}

type NameChange =
  | { type: 'user'; userInfo: LockUserRecord }
  /** `keys`: the user's keys of this type. The new name must differ from the names of these keys. */
  | ({ type: 'key'; keys: readonly LockKeyRecord[] } & Omit<StoredKey, 'userInfo'>);

/** `upgrade` and `update` are the same action: the lock determines which word the app shows. */
export type FirmwareAction = 'restore' | 'upgrade' | 'update';

/**
 * Users and keys are shared objects from `BleMessageController`, so each change is visible on all screens.
 */
declare module '@orsel/framework/routes' {
  interface RouteParams {
    cardManageHomePage: { deviceProfile?: DeviceProfile };
    /** Old version of `cardManageHomePage`. */
    manageHome: { deviceProfile?: DeviceProfile };
    lockUpgradeRecovery: { action: FirmwareAction };
    setAdminPwd: { hasBack: boolean };

    // Users and the log
    /** The lock's log. */
    unlockPage: { supportWearKey: boolean };
    /** The user's password and keys. */
    lockManageLockUserDetail: { userInfo: LockUserRecord };
    /** The user's name and settings. */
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
      /** Chooses a new owner for an existing key. */
      | { keyInfo: LockKeyRecord; passbackUser: (user: LockUserRecord) => void };
    authKey: NewKey & { authType: SelectedKeyKind };
    authKeyResult: { authType: SelectedKeyKind; keyTypeName: string };
    authHuaWeiKeyGuideAndroid: NewKey;
    authHuaWeiKeyGuideiOS: NewKey;
    pwdSet: { lockUser: LockUserRecord; updatePwd?: boolean; onChanged?: () => void };
    lockManagePasswordDetail: { userInfo: LockUserRecord };

    // Adding this phone as a key
    selectUser: { deviceProfile?: DeviceProfile };
    addAuthPhoneUser: { deviceProfile?: DeviceProfile };
    authPhone: { lockUser: LockUserRecord; deviceProfile?: DeviceProfile };
    authPhoneResult: { retCode: number; deviceProfile?: DeviceProfile };
  }
}
