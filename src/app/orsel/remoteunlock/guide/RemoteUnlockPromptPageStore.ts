import type { CardDeviceInfoModel } from '@orsel/devices/CardDeviceInfoModel';
import { BasePageStore } from '@orsel/framework/BasePageStore';

export interface GuideParams {
  lockInfo: CardDeviceInfoModel;
}

export class RemoteUnlockPromptPageStore extends BasePageStore {
  readonly name = 'RemoteUnlockPromptPageStore';

  constructor(readonly params: GuideParams) {
    super();
  }
}
