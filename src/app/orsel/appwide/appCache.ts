import { FileManager } from '@orsel/cloud/bridges/FileManager';
import { SystemManager } from '@orsel/cloud/bridges/SystemManager';
import { ApiCacheModel } from '@orsel/foundation/database/ApiCacheModel';
import { DBUtils } from '@orsel/foundation/database/DBUtils';
import { globalSettingDao } from '@orsel/foundation/storage/globalSettingDao';

/** Makes room on the phone. Stops at the first thing that can't be removed. */
export async function clearAppCache(): Promise<void> {
  await new SystemManager().clearAppCache();
  const requests = DBUtils.getApiCacheHelper();
  // The only copies of what the cloud has not heard yet.
  const unsent = await requests.getList();
  await DBUtils.deleteRealm();
  for (const request of unsent) {
    await requests.save(Object.assign(new ApiCacheModel(), request));
  }
  await globalSettingDao.removeProfileData();
  await new FileManager().cleanCacheFile();
}
