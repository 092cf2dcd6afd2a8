import { AccountController } from '@orsel/cloud/account/AccountController';
import type { RouteName } from '@orsel/foundation/constants/routeTable';
import { Config } from '@orsel/foundation/session/Config';
import { globalSettingDao } from '@orsel/foundation/storage/globalSettingDao';
import type { BasePageStore } from '@orsel/framework/BasePageStore';
import { ManagePwdUtils } from '@orsel/webpages/bridge/ManagePwdUtils';

const beforeSignIn: ReadonlySet<string | undefined> = new Set<RouteName>([
  'splash',
  'login',
  'phoneAreCode',
]);

/** For every touch while somebody is signed in: it keeps the session, or comes too late for it. */
export function checkIdleSession(store: BasePageStore): void {
  const now = Date.now();
  ManagePwdUtils.getInstance().setLastPressTime(now);
  if (beforeSignIn.has(Config.getInstance().getCurrentRouteName())) {
    globalSettingDao.setLastPressTime(now);
    return;
  }
  store.request(AccountController.getInstance().checkSessionTimeout(), (isOver) => {
    if (isOver) {
      store.pageView.sessionExpireToLoginPage();
    }
  });
}
