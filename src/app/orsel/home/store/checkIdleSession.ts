import { AccountController } from '@orsel/cloud/account/AccountController';
import type { RouteName } from '@orsel/foundation/constants/routeTable';
import type { ResultStore } from '@orsel/foundation/results/Receiver';
import { Config } from '@orsel/foundation/session/Config';
import { globalSettingDao } from '@orsel/foundation/storage/globalSettingDao';
import { ManagePwdUtils } from '@orsel/framework/manage/ManagePwdUtils';

const beforeSignIn: ReadonlySet<string | undefined> = new Set<RouteName>([
  'splash',
  'login',
  'phoneAreCode',
]);

/** For every touch while somebody is signed in: it keeps the session, or comes too late for it. */
export function checkIdleSession(store: ResultStore): void {
  const now = Date.now();
  ManagePwdUtils.getInstance().setLastPressTime(now);
  if (beforeSignIn.has(Config.getInstance().getCurrentRouteName())) {
    globalSettingDao.setLastPressTime(now);
    return;
  }
  AccountController.getInstance().checkSessionTimeout({
    // A session that goes on is no news: the store would take down the loading indicator for it.
    onFinish: (response) => response.getData() && store.onFinish(response),
    onError: (failure) => store.onError(failure),
  });
}
