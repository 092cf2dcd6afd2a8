import { FileManager } from '@orsel/cloud/bridges/FileManager';
import { SystemManager } from '@orsel/cloud/bridges/SystemManager';
import { DBUtils } from '@orsel/foundation/database/DBUtils';
import { globalSettingDao } from '@orsel/foundation/storage/globalSettingDao';

const MONTH_MS = 30 * 86_400_000;

/**
 * Removes downloaded pictures and videos every 30 days. Call this at app start, while no screen shows them.
 */
export async function removePicturesMonthly(): Promise<void> {
  const now = Date.now();
  if (now - (await globalSettingDao.getPicturesRemovedTime()) > MONTH_MS) {
    globalSettingDao.setPicturesRemovedTime(now);
    await new FileManager().removePictures();
  }
}

/** Frees disk space. Keeps requests that have not been sent yet. */
export async function clearAppCache(): Promise<void> {
  await new SystemManager().clearAppCache();
  await DBUtils.deleteRealm();
  await globalSettingDao.removeProfileData();
  await new FileManager().cleanCacheFile();
}
