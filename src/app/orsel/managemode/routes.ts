import type { DeviceProfile } from '@orsel/devices/profiles/DeviceProfile';
import type { CardKeyKind } from '@orsel/devices/profiles/UIProfile';
import type { SelectedKeyKind } from '@orsel/lockchannel/keyKinds';
import type { LockKeyRecord } from '@orsel/lockchannel/records/LockKeyRecord';
import type { LockUserRecord } from '@orsel/lockchannel/records/LockUserRecord';

/** The keys of a user that one screen lists. */
export type KeyClass = 'finger' | 'phone' | 'card';

/** The screen's own, for the arrow in its header: it asks before it closes. */
interface AskingScreen {
  leave?: () => void;
}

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
  keyType: KeyClass;
}

type NameChange =
  | { type: 'user'; userInfo: LockUserRecord }
  /** `keys`: those whose names are taken. */
  | ({ type: 'key'; keys: readonly LockKeyRecord[] } & Omit<StoredKey, 'userInfo'>);

/** The screen's own, for its header. */
interface GrowingList {
  add?: () => void;
}

/** What the lock does to its firmware while nobody can manage it. */
export type FirmwareWork = 'restore' | 'upgrade' | 'update';

/** What the home screen tells its own header. */
export interface ManageHomeHeader {
  name: string;
  /** The lock could have newer firmware. */
  hasNews: boolean;
  openSettings: () => void;
  leave: () => void;
}

/**
 * What the screens are opened with on which a lock is managed at the door. What the lock has told of
 * itself is in `BleMessageController`, and its records are the same objects everywhere: a change shows
 * on all screens without being handed back.
 */
declare module '@orsel/framework/routes' {
  interface RouteParams {
    cardManageHomePage: { deviceProfile?: DeviceProfile } & Partial<ManageHomeHeader>;
    manageHome: { deviceProfile?: DeviceProfile } & Partial<ManageHomeHeader>;
    lockUpgradeRecovery: { work: FirmwareWork };
    /** Without `hasBack` the lock has no management password yet, and is to get one. */
    setAdminPwd: { hasBack: boolean };
    /** `reloadData` hears, as the screen closes, whether it has seen the lock connected. */
    WiFiList: { reloadData?: (isConnected: boolean) => void };

    // Users; `reloadData` is called as the screen closes.
    f8LockUserList: { reloadData?: () => void } & GrowingList;
    /** `clear`: the screen's own, for its header. */
    unlockPage: { supportWearKey: boolean; clear?: () => Promise<void> };
    lockManageLockUserDetail: { userInfo: LockUserRecord };
    lockManageLockUserInfo: { userInfo: LockUserRecord; goBack: () => void };
    lockManageKeyList: { userInfo: LockUserRecord; keyType: KeyClass } & GrowingList;
    lockManageLockKeyDetail: StoredKey & { keys: readonly LockKeyRecord[] };
    /** `save`: the screen's own, for its header. */
    lockManageFingerDetail: StoredKey & { save?: () => Promise<void> };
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
    authKey: NewKey & { authType: SelectedKeyKind } & AskingScreen;
    authKeyResult: { authType: SelectedKeyKind; keyTypeName: string };
    authHuaWeiKeyGuideAndroid: NewKey;
    authHuaWeiKeyGuideiOS: NewKey;
    pwdSet: { lockUser: LockUserRecord; updatePwd?: boolean; reloadInfo?: () => void };
    lockManagePasswordDetail: { userInfo: LockUserRecord };

    // This phone becomes a key, before the lock can be managed.
    selectUser: { deviceProfile?: DeviceProfile } & AskingScreen;
    addAuthPhoneUser: { deviceProfile?: DeviceProfile } & AskingScreen;
    authPhone: { lockUser: LockUserRecord; deviceProfile?: DeviceProfile } & AskingScreen;
    /** `retCode`: how the lock has taken this phone; 181 when it was a key of it before. */
    authPhoneResult: { retCode: number; deviceProfile?: DeviceProfile } & AskingScreen;
  }
}
