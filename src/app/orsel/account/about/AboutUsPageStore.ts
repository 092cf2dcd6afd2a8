import { Config } from '@orsel/foundation/session/Config';
import { settings } from '@orsel/foundation/settings';
import { checkForAppUpgrade } from '@orsel/framework/appversion/appUpgradeCheck';
import { BasePageStore } from '@orsel/framework/BasePageStore';
import { device } from '@platform/device';
import { actionBound } from 'mobx';

export class AboutUsPageStore extends BasePageStore {
  readonly name = 'AboutUsPageStore';
  readonly version = device.appVersion;

  get canCheckUpgrade() {
    return Config.getInstance().getAccount() !== settings.reviewAccountIos;
  }

  @actionBound checkUpgrade() {
    return checkForAppUpgrade(this);
  }
}
