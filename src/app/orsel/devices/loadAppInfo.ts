import { D1_API } from '@orsel/cloud/api/D1_API';
import { type AppInfo, Config } from '@orsel/foundation/session/Config';

/** Returns the app's information from the cloud, such as the URL of the device catalogue. */
export async function loadAppInfo(): Promise<AppInfo> {
  const config = Config.getInstance();
  const cached = config.getAppInfo();
  if (cached) {
    return cached;
  }
  const { data } = await D1_API.GET_APP_INFO();
  config.setAppInfo(data);
  return data;
}
