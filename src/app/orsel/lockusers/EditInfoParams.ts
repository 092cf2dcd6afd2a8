import type { CardDeviceInfoModel } from '@orsel/devices/CardDeviceInfoModel';

interface RenameParams {
  /** The name so far. */
  textValue: string;
  /** Of the screen. */
  title?: string;
  /** Hears of a lock user's new name once the cloud has it. Of the others everybody hears. */
  getNewValue?: (name: string) => void;
}

interface RenameOnDeviceParams extends RenameParams {
  lockInfo: CardDeviceInfoModel;
}

interface RenameAccountParams extends RenameParams {
  type: 'changeUserName';
  params: { nickName: string };
}

export interface RenameDeviceParams extends RenameOnDeviceParams {
  type: 'changeLockName';
  params: { lockSn: string };
}

/** What the cloud calls a lock user. */
export interface RenameLockUserParams extends RenameOnDeviceParams {
  type: 'changeLockUserName';
  params: { lockSn: string; userName: string };
}

/** What the lock itself calls them. */
export interface RenameUserOnLockParams extends RenameOnDeviceParams {
  type: 'changeLockLocalUserName';
  params: { lockSn: string; userName: string; userId: number };
}

/** What gets a new name. */
export type EditInfoParams =
  RenameAccountParams | RenameDeviceParams | RenameLockUserParams | RenameUserOnLockParams;

declare module '@orsel/framework/routes' {
  interface RouteParams {
    editInfo: EditInfoParams;
  }
}
