import { DBUtils } from '@orsel/foundation/database/DBUtils';
import { Config } from '@orsel/foundation/session/Config';
import type { UserInfo } from '@orsel/foundation/session/UserInfo';

/** Signs the app in, for example with `setCurrentUser(world.signIn(account))`. */
export async function setCurrentUser(user: UserInfo): Promise<void> {
  Config.getInstance().setUserInfo(user);
  await DBUtils.init(String(user.userId));
}
