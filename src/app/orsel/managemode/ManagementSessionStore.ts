import type { DeviceProfile } from '@orsel/devices/profiles/DeviceProfile';
import { EventType } from '@orsel/foundation/constants/EventType';
import { ManagedLockStore } from '@orsel/framework/manage/ManagedLockStore';
import { managedLock } from '@orsel/lockchannel/BleMessageController';
import { managementIdleTimer } from '@orsel/lockchannel/managementIdleTimer';
import { LockConnection } from './home/LockConnection';
import { endManageAndGoBack } from './showConnectionLost';

/**
 * Base class for stores that monitor the connection to the lock, and the idle timeout, until their screens
 * close.
 */
export abstract class ManagementSessionStore extends ManagedLockStore {
  protected readonly connection = new LockConnection(this, () => this.leaveAfterDisconnect());

  constructor(protected readonly deviceProfile: DeviceProfile | undefined) {
    super();
  }

  override componentWillMount(): void {
    super.componentWillMount();
    managedLock().deviceProfile = this.deviceProfile;
    this.connection.watch();
    this.addListener(EventType.EVENT_TYPE_ON_SHOW_LOCK_MANAGE_TIME_OUT_POP, () => {
      // After a lost connection, another popup is already open.
      if (this.connection.isAlive) {
        this.superOnShowManageTimeOutPop(managementIdleTimer.overdueMs);
      }
    });
  }

  protected leaveAfterDisconnect(): void {
    endManageAndGoBack(this);
  }

  override onAppStateChanged(): void {
    this.connection.check();
  }
}
