/*
 * Holds the quick-unlock setting and the sign-out action. Mounting confirms the value from Config
 * as the current one; a later change goes to AppWideController, whose answer is returned to
 * Setting.
 */
import { AppWideController } from '@orsel/appwide/AppWideController';
import { Config } from '@orsel/foundation/session/Config';
import { BasePageStore } from '@orsel/framework/BasePageStore';
import { Setting } from '@orsel/framework/Setting';
import { confirmSignOut } from '../confirmSignOut';

export class SettingPageStore extends BasePageStore {
  readonly name = 'SettingPageStore';
  readonly quickUnlock = new Setting<boolean>(this, {
    change: async (on) => {
      const answer = await AppWideController.getInstance().setRemoteQuickUnLock(on);
      // After a failure the former setting still holds, so the advertising that follows it may go
      // on.
      if (!answer.failure) {
        // What the phone calls out to locks at the moment goes by the former setting.
        AppWideController.getInstance().stopAdvertising();
      }
      return answer;
    },
  });

  override componentWillMount() {
    super.componentWillMount();
    this.quickUnlock.confirm(Config.getInstance().getQuickUnlock());
  }

  readonly logout = () => confirmSignOut(this);
}
