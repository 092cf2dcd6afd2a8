import { strings } from '@orsel/i18n/strings';
import type { BaseComponent } from '../BaseComponent';
import { StoreWithBleUnlock } from './StoreWithBleUnlock';

/**
 * What a user hears when a lock can't be reached at once. Locks with version 2 of the remote
 * parameter set call the keep-alive "Real-time Control".
 */
export abstract class StoreWithKeepAlivePopups<
  View extends BaseComponent = BaseComponent,
> extends StoreWithBleUnlock<View> {
  /** The lock doesn't keep its connection. */
  showNotOpenKeepAlivePopup(version?: number): void {
    this.pageView.showTip(this.getNotKeepAlivePopContent(version));
  }

  /** The lock keeps its connection, but it is offline. */
  showKeepAliveNotOnlinePopup(version?: number): void {
    this.pageView.showTip(this.getKeepAliveNotOnlinePopContent(version));
  }

  getNotKeepAlivePopContent(version?: number): string {
    return version === 2
      ? strings('common.remoteManageNoKeepAlivePopContentV2')
      : strings('common.remoteManageNoKeepAlivePopContent');
  }

  getKeepAliveNotOnlinePopContent(version?: number): string {
    return version === 2
      ? strings('common.keepAliveNotOnlinePopContentV2')
      : strings('common.keepAliveNotOnlinePopContent');
  }
}
