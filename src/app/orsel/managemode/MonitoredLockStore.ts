import type { DeviceProfile } from '@orsel/devices/profiles/DeviceProfile';
import { EventType } from '@orsel/foundation/constants/EventType';
import { ManagedLockStore } from '@orsel/framework/manage/ManagedLockStore';
import { managedLock } from '@orsel/lockchannel/BleMessageController';
import { idleManagement } from '@orsel/lockchannel/managementIdleTimer';
import { LockLink } from './home/LockConnection';
import { goBackWithoutLock } from './showConnectionLost';

/**
 * Base of the stores that look after the managed lock while their screens are open, whatever lies above
 * them: whether it is still there, and whether the user is.
 */
export abstract class WatchfulStore extends ManagedLockStore {
  protected readonly link = new LockLink(this, () => this.leaveLost());

  constructor(protected readonly deviceProfile: DeviceProfile | undefined) {
    super();
  }

  override componentWillMount(): void {
    super.componentWillMount();
    managedLock().deviceProfile = this.deviceProfile;
    this.link.watch();
    this.addListener(EventType.EVENT_TYPE_ON_SHOW_LOCK_MANAGE_TIME_OUT_POP, () => {
      if (this.link.isAlive) {
        this.superOnShowManageTimeOutPop(idleManagement.overdue);
      }
    });
  }

  /** The lock was lost, and the user knows. */
  protected leaveLost(): void {
    goBackWithoutLock(this);
  }

  override onAppStateChanged(): void {
    this.link.check();
  }
}
