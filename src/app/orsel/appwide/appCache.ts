import { FileManager } from '@orsel/cloud/bridges/FileManager';
import { SystemManager } from '@orsel/cloud/bridges/SystemManager';
import { DBUtils } from '@orsel/foundation/database/DBUtils';
import { globalSettingDao } from '@orsel/foundation/storage/globalSettingDao';

/** Makes room on the phone. Stops at the first thing that can't be removed. */
export async function clearAppCache(): Promise<void> {
  await new SystemManager().clearAppCache();
  await DBUtils.deleteRealm();
  await globalSettingDao.removeProfileData();
  await new FileManager().cleanCacheFile();
}
