/*
 * Backs the settings page. The quick unlock setting starts from the value kept in Config, and a
 * change goes through the app-wide controller, whose outcome is returned to Setting.
 */
import { appWide } from '@orsel/appwide/AppWideController';
import { Config } from '@orsel/foundation/session/Config';
import { BasePageStore } from '@orsel/framework/BasePageStore';
import { confirmSignOut } from '@orsel/framework/confirmSignOut';
import { Setting } from '@orsel/framework/Setting';
import { actionBound } from 'mobx';

export class SettingPageStore extends BasePageStore {
  readonly name = 'SettingPageStore';
  readonly quickUnlock = new Setting<boolean>(this, {
    change: async (on) => {
      const outcome = await appWide().setRemoteQuickUnLock(on);
      // After a failure the previous setting still applies, so advertising goes on undisturbed.
      if (!outcome.failure) {
        // The phone may already be advertising with the previous setting.
        appWide().stopAdvertising();
      }
      return outcome;
    },
  });

  override componentWillMount() {
    super.componentWillMount();
    // Sets the starting value without running change.
    this.quickUnlock.setConfirmed(Config.getInstance().getQuickUnlock());
  }

  @actionBound logout() {
    confirmSignOut(this);
  }
}
