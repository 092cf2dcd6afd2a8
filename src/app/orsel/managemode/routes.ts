import type { DeviceProfile } from '@orsel/devices/profiles/DeviceProfile';
import type { CardKeyKind } from '@orsel/devices/profiles/UIProfile';
import type { SelectedKeyKind } from '@orsel/lockchannel/keyKinds';
import type { LockKeyRecord } from '@orsel/lockchannel/records/LockKeyRecord';
import type { LockUserRecord } from '@orsel/lockchannel/records/LockUserRecord';

/** Key types. Each user has a separate list of keys for each type. */
export type KeyType = 'finger' | 'phone' | 'card';

/** A key to be added. */
interface NewKey {
  lockUser: LockUserRecord;
  /** The card type, from the lock's profile. */
  authKeyModel?: CardKeyKind;
  /** Name of the key type, such as "指纹" or "标准 IC 卡". */
  keyTypeName: string;
}

/** A key that is stored on the lock. */
interface StoredKey {
  userInfo: LockUserRecord;
  keyInfo: LockKeyRecord;
  keyType: KeyType;
}

type NameChange =
  | { type: 'user'; userInfo: LockUserRecord }
  /** `keys`: the user's keys of this type. The new name must differ from theirs. */
  | ({ type: 'key'; keys: readonly LockKeyRecord[] } & Omit<StoredKey, 'userInfo'>);

/**
 * Firmware changes. The lock can't be managed while they run. `upgrade` and `update` are the same action: the
 * lock determines which word the app shows.
 */
export type FirmwareAction = 'restore' | 'upgrade' | 'update';

/**
 * Route parameters of management mode. Users and keys are shared objects from `BleMessageController`, so each
 * change is visible on all screens.
 */
declare module '@orsel/framework/routes' {
  interface RouteParams {
    cardManageHomePage: { deviceProfile?: DeviceProfile };
    /** Old version of `cardManageHomePage`. */
    manageHome: { deviceProfile?: DeviceProfile };
    lockUpgradeRecovery: { action: FirmwareAction };
    /** `hasBack` is false if the owner must replace the factory password before going back. */
    setAdminPwd: { hasBack: boolean };

    // Users and the log
    /** The lock's log. `supportWearKey`: true if the lock supports wearables. */
    unlockPage: { supportWearKey: boolean };
    /** The user's password and keys. */
    lockManageLockUserDetail: { userInfo: LockUserRecord };
    /** The user's name and settings. */
    lockManageLockUserInfo: { userInfo: LockUserRecord };
    lockManageKeyList: { userInfo: LockUserRecord; keyType: KeyType };
    lockManageLockKeyDetail: StoredKey & { keys: readonly LockKeyRecord[] };
    lockManageFingerDetail: StoredKey;
    lockManageChangeName: NameChange;
    /** `nextAction`: what happens after the user is added, one of ADD_LOCK_USER_NEXT_ACTION_…. */
    lockManageAddLockUser: { nextAction: number; authType?: SelectedKeyKind } & Partial<
      Omit<NewKey, 'lockUser'>
    >;

    // Keys
    selectAddCardKey: { lockUser?: LockUserRecord };
    selectAddKeyUser:
      | ({ authType: SelectedKeyKind } & Partial<Omit<NewKey, 'lockUser'>>)
      /** Choice of a new owner for an existing key. `passbackUser` is called with the chosen user. */
      | { keyInfo: LockKeyRecord; passbackUser: (user: LockUserRecord) => void };
    authKey: NewKey & { authType: SelectedKeyKind };
    authKeyResult: { authType: SelectedKeyKind; keyTypeName: string };
    authHuaWeiKeyGuideAndroid: NewKey;
    authHuaWeiKeyGuideiOS: NewKey;
    /** `onChanged` is called after an existing password was changed. */
    pwdSet: { lockUser: LockUserRecord; updatePwd?: boolean; onChanged?: () => void };
    lockManagePasswordDetail: { userInfo: LockUserRecord };

    // Adding this phone as a key
    selectUser: { deviceProfile?: DeviceProfile };
    addAuthPhoneUser: { deviceProfile?: DeviceProfile };
    authPhone: { lockUser: LockUserRecord; deviceProfile?: DeviceProfile };
    /** `retCode`: result of adding this phone as a key. 181: it already was a key. */
    authPhoneResult: { retCode: number; deviceProfile?: DeviceProfile };
  }
}
