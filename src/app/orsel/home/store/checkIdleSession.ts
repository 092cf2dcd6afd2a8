import { accounts } from '@orsel/cloud/account/AccountController';
import type { RouteName } from '@orsel/foundation/constants/routeTable';
import { Config } from '@orsel/foundation/session/Config';
import { ManagePwdUtils } from '@orsel/foundation/session/ManagePwdUtils';
import { globalSettingDao } from '@orsel/foundation/storage/globalSettingDao';
import type { BasePageStore } from '@orsel/framework/BasePageStore';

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
  const leave = (isOver: boolean) => {
    if (isOver) {
      store.pageView.sessionExpireToLoginPage();
    }
  };
  store.request(accounts().checkSessionTimeout(), { onSuccess: leave, isUserInitiated: false });
}
