import { D1_API } from '@orsel/cloud/api/D1_API';
import { type AppInfo, Config } from '@orsel/foundation/session/Config';

/** Asked for once in a run of the app. */
export async function appInfo(): Promise<AppInfo> {
  const config = Config.getInstance();
  const known = config.getAppInfo();
  if (known) {
    return known;
  }
  const { data } = await D1_API.GET_APP_INFO();
  config.setAppInfo(data);
  return data;
}
