import type { CardDeviceInfoModel } from '@orsel/devices/CardDeviceInfoModel';

interface Naming {
  /** The name so far. */
  textValue: string;
  /** Of the screen. */
  title?: string;
  /** Hears of a lock user's new name once the cloud has it. Of the others everybody hears. */
  getNewValue?: (name: string) => void;
}

interface NamingOnDevice extends Naming {
  lockInfo: CardDeviceInfoModel;
}

interface UserNickname extends Naming {
  type: 'changeUserName';
  params: { nickName: string };
}

export interface DeviceName extends NamingOnDevice {
  type: 'changeLockName';
  params: { lockSn: string };
}

/** What the cloud calls a lock user. */
export interface LockUserName extends NamingOnDevice {
  type: 'changeLockUserName';
  params: { lockSn: string; userName: string };
}

/** What the lock itself calls them. */
export interface LockLocalUserName extends NamingOnDevice {
  type: 'changeLockLocalUserName';
  params: { lockSn: string; userName: string; userId: number };
}

/** What gets a new name. */
export type EditInfoParams = UserNickname | DeviceName | LockUserName | LockLocalUserName;

declare module '@orsel/framework/routes' {
  interface RouteParams {
    editInfo: EditInfoParams;
  }
}
