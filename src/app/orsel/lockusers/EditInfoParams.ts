import type { CardDeviceInfoModel } from '@orsel/devices/CardDeviceInfoModel';

interface RenameParams {
  /** The current name. */
  textValue: string;
  title?: string;
  /** Called with the new name after the cloud has saved it. Not used for the account's own name. */
  getNewValue?: (name: string) => void;
}

interface RenameParamsWithCard extends RenameParams {
  lockInfo: CardDeviceInfoModel;
}

/** Changes the signed-in user's nickname. */
interface RenameAccountParams extends RenameParams {
  type: 'changeUserName';
  params: { nickName: string };
}

/** For devices of all kinds, not only locks. */
export interface RenameDeviceParams extends RenameParamsWithCard {
  type: 'changeLockName';
  params: { lockSn: string };
}

/** Changes a lock user's name in the cloud only. */
export interface RenameLockUserParams extends RenameParamsWithCard {
  type: 'changeLockUserName';
  params: { lockSn: string; userName: string };
}

/** Changes a lock user's name on the lock itself. */
export interface RenameUserOnLockParams extends RenameParamsWithCard {
  type: 'changeLockLocalUserName';
  params: { lockSn: string; userName: string; userId: number };
  /**
   * Returns the names of the other users. Remote commands identify a user by name, so it must be unique. A
   * function, because the users may still be loading when the screen opens.
   */
  getTakenNames?: () => readonly string[];
}

export type EditInfoParams =
  RenameAccountParams | RenameDeviceParams | RenameLockUserParams | RenameUserOnLockParams;

declare module '@orsel/framework/routes' {
  interface RouteParams {
    editInfo: EditInfoParams;
  }
}
