import type { CardDeviceInfoModel } from '@orsel/devices/CardDeviceInfoModel';
import type { PageStore } from '../screen/PageStore';

/** What the screens of a lock ask of their store beside that; `LockPageStore` answers it. */
export interface LockStore extends PageStore {
  readonly bleUnlock: { start(useKeyType?: number): Promise<void> };

  // The checks before what a lock's feature opens
  getCurrentLockUserInfo(lockInfo: CardDeviceInfoModel, purpose: number): Promise<void>;
  isAdministrator(lockInfo: CardDeviceInfoModel): Promise<boolean | undefined>;
  getShareUserList(lockInfo: CardDeviceInfoModel): Promise<void>;
  requestRemoteUnlockTaskExist(lockInfo: CardDeviceInfoModel, monitor: boolean): Promise<void>;
  getRemoteLookIsOpen(lockInfo: CardDeviceInfoModel): Promise<void>;
  getRemoteRequestExist(lockInfo: CardDeviceInfoModel): Promise<void>;
}
