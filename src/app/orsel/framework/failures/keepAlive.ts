import { strings } from '@orsel/i18n/strings';
import type { BaseComponent } from '../BaseComponent';

// What a user hears when a lock can't be reached at once. Locks with version 2 of the remote parameter
// set call the keep-alive "Real-time Control".

/** The lock doesn't keep its connection. */
export function showLockAsleep(page: BaseComponent, version?: number): void {
  page.showTip(
    version === 2
      ? strings('common.remoteManageNoKeepAlivePopContentV2')
      : strings('common.remoteManageNoKeepAlivePopContent'),
  );
}

/** The lock keeps its connection, but it is offline. */
export function showLockOffline(page: BaseComponent, version?: number): void {
  page.showTip(
    version === 2
      ? strings('common.keepAliveNotOnlinePopContentV2')
      : strings('common.keepAliveNotOnlinePopContent'),
  );
}
