import { strings } from '@orsel/i18n/strings';
import type { BaseComponent } from '../BaseComponent';

// Messages for locks that can't be reached. `version` is the card's `remoteParameterSetVersion`. The texts
// for version 2 call keep-alive "Real-time Control".

/** Keep-alive is disabled, so the lock isn't connected permanently. */
export function showLockAsleep(page: BaseComponent, version?: number): void {
  page.showTip(
    version === 2
      ? strings('common.remoteManageNoKeepAlivePopContentV2')
      : strings('common.remoteManageNoKeepAlivePopContent'),
  );
}

/** Keep-alive is enabled, but the lock is offline. */
export function showLockOffline(page: BaseComponent, version?: number): void {
  page.showTip(
    version === 2
      ? strings('common.keepAliveNotOnlinePopContentV2')
      : strings('common.keepAliveNotOnlinePopContent'),
  );
}
