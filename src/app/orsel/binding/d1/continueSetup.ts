import type { BaseComponent } from '@orsel/framework/BaseComponent';
import { lockSetup, type NetInfo } from '@orsel/lockchannel/NetConfigController';

export function continueSetup(netInfo: NetInfo, page: BaseComponent): void {
  const isNew = lockSetup().lockHasNoKeys;
  page.push(isNew ? 'setUnlockPwd' : 'deviceNetConfig', { netInfo });
}
