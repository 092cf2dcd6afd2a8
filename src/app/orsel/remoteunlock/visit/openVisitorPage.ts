import type { CardDeviceInfoModel } from '@orsel/devices/CardDeviceInfoModel';
import type { BasePageStore } from '@orsel/framework/BasePageStore';
import type { Visitor } from './Visitor';

/** Replaces the current screen with the visitor's screen. */
export function openVisitorPage(
  { pageView }: BasePageStore,
  lockInfo: CardDeviceInfoModel,
  visitor: Visitor,
): void {
  if (visitor.call) {
    pageView.replace('catEyeVideoUnlock', { lockInfo, remoteTask: visitor.call });
  } else {
    pageView.replace('catEyePhotoUnlock', { lockInfo, visitor });
  }
}
