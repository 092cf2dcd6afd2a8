import { locks } from '@orsel/foundation/constants/locks';
import type { BaseComponent } from '@orsel/framework/BaseComponent';
import { managedUsers } from '@orsel/lockchannel/UserController';
import { showInfoPopup } from './showInfoPopup';

/** Shows a popup and returns false if the lock can't store more users. */
export function checkUserLimit(screen: BaseComponent): boolean {
  const hasRoom = managedUsers().getLockManageUserCount() < locks.LOCK_MAX_USERS;
  if (!hasRoom) {
    showInfoPopup(screen, '用户数量已达上限，无法继续添加。');
  }
  return hasRoom;
}
