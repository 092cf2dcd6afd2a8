import { locks } from '@orsel/foundation/constants/locks';
import type { BaseComponent } from '@orsel/framework/BaseComponent';
import { UserController } from '@orsel/lockchannel/UserController';

/** Whether the lock takes a further user. If not, the screen says so. */
export function hasRoomForUser(screen: BaseComponent): boolean {
  const hasRoom = UserController.getInstance().getLockManageUserCount() < locks.LOCK_MAX_USERS;
  if (!hasRoom) {
    screen.showWarnPopup({
      content: '用户数量已达上限，无法继续添加。',
      confirmBtnTxt: '确定',
    });
  }
  return hasRoom;
}
