import type { BaseComponent } from '@orsel/framework/BaseComponent';
import { NetConfigController, type NetInfo } from '@orsel/lockchannel/NetConfigController';

/** A new lock gets its unlock password before it is sent to the network. */
export function goOnWith(netInfo: NetInfo, page: BaseComponent): void {
  const isNew = NetConfigController.getInstance().lockHasNoKeys;
  page.push(isNew ? 'setUnlockPwd' : 'deviceNetConfig', { netInfo });
}
