import type { CardDeviceInfoModel } from '@orsel/devices/CardDeviceInfoModel';
import { BasePageStore } from '@orsel/framework/BasePageStore';

export interface GuideParams {
  lockInfo: CardDeviceInfoModel;
  /** The screen that opened this one shows what may have changed. */
  reloadData?: () => void;
}

export class RemoteUnlockPromptPageStore extends BasePageStore {
  readonly name = 'RemoteUnlockPromptPageStore';

  constructor(readonly params: GuideParams) {
    super();
  }
}
