import { SANITIZER_API } from '@orsel/cloud/api/SANITIZER_API';
import { Config } from '@orsel/foundation/session/Config';
import { globalSettingDao } from '@orsel/foundation/storage/globalSettingDao';
import { CommonUtils } from '@orsel/foundation/utils/CommonUtils';

// Usage counters of a sanitizer, such as operating time. Each user's app uploads them once a day.

type RunRecord = Parameters<typeof SANITIZER_API.SANITIZER_RUN>[0];

const today = () => new Date().toDateString();

/** Encrypts the account, because it is a phone number. */
const toStorageKey = (sn: string) =>
  `${CommonUtils.encryptAccount(Config.getInstance().getAccount())}${sn}`;

export const isUploadedToday = async (sn: string): Promise<boolean> =>
  (await globalSettingDao.getDeviceUploadRecordTime(toStorageKey(sn))) === today();

export async function uploadRunRecord(record: RunRecord) {
  // Read before the request, because the user may sign out during it.
  const storageKey = toStorageKey(record.sn);
  const response = await SANITIZER_API.SANITIZER_RUN(record);
  globalSettingDao.setDeviceUploadRecordTime(storageKey, today());
  return response;
}
