/*
 * Supplies the account page with its two notices. The message flag starts from `Config` and then
 * follows an event, while the update flag comes from one request when the page mounts.
 */
import { appWide } from '@orsel/appwide/AppWideController';
import { EventType } from '@orsel/foundation/constants/EventType';
import { Config } from '@orsel/foundation/session/Config';
import { UserPageStore } from '@orsel/framework/UserPageStore';
import { observable } from 'mobx';

export class MineMainPageStore extends UserPageStore {
  readonly name = 'MineMainPageStore';
  /** True if there is an update of the app. */
  @observable accessor hasNewVersion = false;
  @observable accessor hasNewMsg = Config.getInstance().getHasNewMsg();

  override componentWillMount(): void {
    super.componentWillMount();
    this.addListener(EventType.EVENT_TYPE_ON_NEW_MESSAGE_CHANGE, (hasNewMsg) => {
      this.hasNewMsg = hasNewMsg;
    });
    // Until this check succeeds, `hasNewVersion` stays false and the page shows no update text.
    this.request(appWide().checkAppHasNewVersion(), {
      onSuccess: (hasNewVersion) => {
        this.hasNewVersion = hasNewVersion;
      },
    });
  }
}
