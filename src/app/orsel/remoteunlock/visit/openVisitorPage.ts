import type { CardDeviceInfoModel } from '@orsel/devices/CardDeviceInfoModel';
import type { BasePageStore } from '@orsel/framework/BasePageStore';
import type { Visitor } from './Visitor';

/** Where the visitor is answered takes the place of this screen, so that the way back leads past it. */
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
