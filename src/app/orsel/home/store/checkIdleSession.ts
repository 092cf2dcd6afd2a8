import { accounts } from '@orsel/cloud/account/AccountController';
import type { RouteName } from '@orsel/foundation/constants/routeTable';
import { Config } from '@orsel/foundation/session/Config';
import { ManagePwdUtils } from '@orsel/foundation/session/ManagePwdUtils';
import { globalSettingDao } from '@orsel/foundation/storage/globalSettingDao';
import type { BasePageStore } from '@orsel/framework/BasePageStore';

const routesBeforeSignIn: ReadonlySet<string | undefined> = new Set<RouteName>([
  'splash',
  'login',
  'phoneAreCode',
]);

/**
 * Called on every touch. Signs the user out if the idle timeout has expired. Otherwise, `checkSessionTimeout`
 * restarts the timeout.
 */
export function checkIdleSession(store: BasePageStore): void {
  const now = Date.now();
  // The cached management passwords have their own timeout.
  ManagePwdUtils.getInstance().setLastPressTime(now);
  if (routesBeforeSignIn.has(Config.getInstance().getCurrentRouteName())) {
    globalSettingDao.setLastPressTime(now);
    return;
  }
  const onSuccess = (isExpired: boolean) => {
    if (isExpired) {
      store.pageView.sessionExpireToLoginPage();
    }
  };
  store.request(accounts().checkSessionTimeout(), { onSuccess, isBackground: true });
}
