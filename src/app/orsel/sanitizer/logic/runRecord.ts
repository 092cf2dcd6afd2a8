import { SANITIZER_API } from '@orsel/cloud/api/SANITIZER_API';
import { Config } from '@orsel/foundation/session/Config';
import { globalSettingDao } from '@orsel/foundation/storage/globalSettingDao';
import { CommonUtils } from '@orsel/foundation/utils/CommonUtils';

// How long a sanitizer has run. Each user's app tells the cloud once a day.

type RunRecord = Parameters<typeof SANITIZER_API.SANITIZER_RUN>[0];

const today = () => new Date().toDateString();

const toStorageKey = (sn: string) =>
  `${CommonUtils.encryptAccount(Config.getInstance().getAccount())}${sn}`;

export const isUploadedToday = async (sn: string): Promise<boolean> =>
  (await globalSettingDao.getDeviceUploadRecordTime(toStorageKey(sn))) === today();

export async function uploadRunRecord(record: RunRecord) {
  // The user may have left when the answer comes.
  const storageKey = toStorageKey(record.sn);
  const answer = await SANITIZER_API.SANITIZER_RUN(record);
  globalSettingDao.setDeviceUploadRecordTime(storageKey, today());
  return answer;
}
